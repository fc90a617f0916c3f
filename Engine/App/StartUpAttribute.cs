namespace Harrowdeep.Engine;

/// When a start-up method runs. The starter calls 4, 2, 3 and 1 in this order, and 0 once the first scene stands.
public enum LoadType
{
    AfterFirstScene = 0,
    BeforeFirstScene = 1,
    AfterModulesLoaded = 2,
    BeforeSplashScreen = 3,
    Registration = 4,
}

/// Marks a static method without parameters that the starter calls, whatever its class and visibility.
[AttributeUsage(AttributeTargets.Method)]
public sealed class StartUpAttribute(LoadType type) : Attribute
{
    public LoadType Type { get; } = type;
}
