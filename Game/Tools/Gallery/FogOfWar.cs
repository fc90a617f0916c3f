/*
 * Shows the fog of war round a frigate under a light set by hand. Build lays out the islands, then
 * sets sun, ambient light and distance fog over them, and the fog of war through global values.
 * Ambient and Globals are static, so what is set there outlasts the stage.
 */
namespace Harrowdeep.Tools;

/// The edge of what the look-outs see, in the light of a map that names none of its own.
[Order(13)]
sealed class FogOfWar : GalleryPage
{
    public override void Build(Stage stage)
    {
        stage.Islands();
        (stage.Sun.Colour, stage.Sun.Intensity) = (Colour.White, 1.3f);
        stage.Sun.Object.Rotation = Turn.Euler(40, 30);
        (Ambient.Sky, Ambient.Equator, Ambient.Ground) = (new(0.6f, 0.65f, 0.7f), new(0.5f, 0.55f, 0.55f), new(0.1f, 0.15f, 0.18f));
        Ambient.FogMode = FogMode.Linear;
        Ambient.FogColour = new(0.7f, 0.8f, 0.85f);
        Ambient.FogStart = 300;
        Ambient.FogEnd = 1500;
        Globals.Set("_QV_FogOn", 1);
        Globals.Set("_QV_FogCentre", new Vector4(0, 25, 20, 95));
        Globals.Set("_QV_FogNear", 95);
        Globals.Set("_QV_FogFar", 130);
        Globals.Set("_QV_FogColor", new Colour(0.6f, 0.73f, 0.77f));
        stage.Ship("frigate", new(0, 0, 20), 30);
        stage.Ship("sloop", new(50, 0, 60), -60);
        // About 106 from the frigate (80 across, 70 on), so between the fog's near 95 and far 130;
        // the sloop, at about 64, lies inside both.
        stage.Ship("ghost", new(-80, 0, 90), 120, 5);
        stage.Look(new(0, 0, 40), 0, 58, 260);
    }
}
