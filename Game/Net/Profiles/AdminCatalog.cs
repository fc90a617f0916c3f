namespace Harrowdeep.Net.Profiles;

/// Who is an admin. The list of names is not read yet, so nobody is.
public static class AdminCatalog
{
    public static bool IsAdmin(ProfileData? profile) => false;
}
