namespace Harrowdeep.Packing;

/// Where the sources, and what was built of them, lie.
static class Sources
{
    public static readonly string Root = Find();

    static string Find()
    {
        for (var at = AppContext.BaseDirectory; at != null; at = Path.GetDirectoryName(at))
            if (File.Exists(Path.Combine(at, "Harrowdeep.slnx")))
                return at;
        throw new PackingException("Packing runs inside the sources.");
    }
}

/// Something that the operator has to put right first.
sealed class PackingException(string message) : Exception(message);
