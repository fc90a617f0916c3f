namespace Harrowdeep.Content;

/// How the hair is worn.
enum Hair
{
    None,
    Crop,
    Wild,
    Long,
    Bun,
    Wig,
    Braids,
}
