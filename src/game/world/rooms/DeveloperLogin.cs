using System.Globalization;
using System.Security.Cryptography;
using System.Text;

/// <summary>
/// The account for developers who start the game directly in a level. It logs in without the login window. Only the user who runs
/// the program can read the file with the password.
/// </summary>
public static class DeveloperLogin
{
    private const string EmailKey = "_DEBUG.email", PasswordFile = "_DEBUG.pass";

    /// <summary>Made from the data folder, so that several copies of the game on one machine can have different accounts.</summary>
    private static string Prefix
    {
        get
        {
            byte[] hash = SHA256.HashData(Encoding.UTF8.GetBytes(Folders.Data));
            return BitConverter.ToUInt32(hash).ToString(CultureInfo.InvariantCulture);
        }
    }

    private static string PasswordPath => Path.Combine(Folders.Data, Prefix + PasswordFile);

    public static string Email => CoreLocalSaveManager.instance.GetString(Prefix + EmailKey);

    public static string Password => File.Exists(PasswordPath) ? File.ReadAllText(PasswordPath) : "";

    public static void Save(string email, string password)
    {
        CoreLocalSaveManager.instance.SetString(Prefix + EmailKey, email);
        SafeFile.Write(PasswordPath, Encoding.UTF8.GetBytes(password), isPrivate: true);
    }
}
