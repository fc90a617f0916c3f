namespace Harrowdeep.Content;

/// Marks a static method that makes assets: `static void Make(Output output)`. It runs again when its code, or what it
/// reads, has changed. Reads are files and folders from the repository's root, or npm packages ("@scope/name").
[AttributeUsage(AttributeTargets.Method)]
public sealed class StepAttribute(string name, params string[] reads) : Attribute
{
    public string Name { get; } = name;
    public string[] Reads { get; } = reads;
}
