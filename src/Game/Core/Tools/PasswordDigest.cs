using System.Security.Cryptography;

namespace Pellorin.Core;

/// <summary>Creates and checks digests of passwords, which a configuration can contain without revealing the passwords.</summary>
/// <remarks>A digest has the form "iterations:salt:hash" and uses PBKDF2.</remarks>
public static class PasswordDigest
{
    const int Iterations = 600_000;
    const int Length = 32;

    public static string Make(string password) => Make(password, Iterations, RandomNumberGenerator.GetBytes(16));

    /// <summary>Whether the digest was created from the given password.</summary>
    /// <remarks>An invalid digest matches no password.</remarks>
    public static bool Matches(string password, string digest)
    {
        if (digest.Split(':') is not [var iterations, var salt, _] || !int.TryParse(iterations, out var count) || count < 1)
            return false;
        var buffer = new byte[salt.Length];
        return Convert.TryFromBase64String(salt, buffer, out var length)
            && CryptographicOperations.FixedTimeEquals(Bytes(digest), Bytes(Make(password, count, buffer[..length])));
    }

    static string Make(string password, int iterations, byte[] salt)
    {
        var hash = Rfc2898DeriveBytes.Pbkdf2(password, salt, iterations, HashAlgorithmName.SHA256, Length);
        return $"{iterations}:{Convert.ToBase64String(salt)}:{Convert.ToBase64String(hash)}";
    }

    static byte[] Bytes(string text) => System.Text.Encoding.ASCII.GetBytes(text);
}
