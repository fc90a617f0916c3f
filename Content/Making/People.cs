/*
 * Stacks four boxes on the given feet, up to 1.99 above them. Neighbours overlap, as legs to 0.90
 * and shirt from 0.84, so no gaps show.
 */
namespace Harrowdeep.Content;

/// Small people of four boxes.
static class People
{
    public static void Stand(MeshMaker made, Vector3 feet, uint shirt)
    {
        made.Box(feet + new Vector3(0, 0.45f, 0), new(0.2f, 0.45f, 0.16f), new Skin(0x3c3228));
        made.Box(feet + new Vector3(0, 1.2f, 0), new(0.3f, 0.36f, 0.2f), new Skin(shirt));
        made.Box(feet + new Vector3(0, 1.72f, 0), new(0.16f, 0.17f, 0.17f), new Skin(0xc98f66));
        made.Box(feet + new Vector3(0, 1.92f, 0), new(0.21f, 0.07f, 0.22f), new Skin(0x2b2220));
    }
}
