using Harrowdeep.Starter;

return App.Run(() =>
{
    if (!App.Headless)
        StarterBoot.OpenWindow();
    new SceneObject("Starter").Add<StarterBoot>();
});
