namespace Harrowdeep.World;

/// The pictures that all of a scene's shaders read, whatever they paint.
static class SharedPictures
{
    public static void Show()
    {
        Globals.Set("_Noise", GameRes.Load<Texture>("Fx/Noise"));
        Globals.Set("_Emblems", GameRes.Load<Texture>("Fx/Emblems"));
    }
}
