using System.Net.Security;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

/// <summary>
/// Checks server certificates: the chain must lead to a trusted root and be valid today, and the certificate must be issued
/// for the host. An environment can add one root certificate to those of the system. If the server shows that very certificate, its dates
/// don't matter: the machine's clock may have been wrong when the server made it.
/// </summary>
public sealed class SslValidationOverride(string host, X509Certificate2? extraRoot = null)
{
    private static readonly Oid _serverAuthentication = new("1.3.6.1.5.5.7.3.1");

    /// <summary>For downloads, which trust the root certificate of the current environment, too.</summary>
    internal static SslClientAuthenticationOptions ForDownloads { get; } = new()
    {
        RemoteCertificateValidationCallback = static (stream, certificate, _, errors) =>
        {
            var root = NetworkManager.Environment.OrNull()?.ExtraRoot;
            return new SslValidationOverride(((SslStream)stream).TargetHostName, root).Accepts(certificate, errors);
        },
    };

    public bool ValidateCertificate(byte[] certificate)
    {
        try
        {
            using var server = X509CertificateLoader.LoadCertificate(certificate);
            if (!server.MatchesHostname(host))
                return false;
            bool isExtraRoot = extraRoot is not null && server.RawDataMemory.Span.SequenceEqual(extraRoot.RawDataMemory.Span);
            return isExtraRoot || LeadsToRoot(server, null) || extraRoot is not null && LeadsToRoot(server, extraRoot);
        }
        catch (CryptographicException)
        {
            return false;
        }
    }

    private static bool LeadsToRoot(X509Certificate2 server, X509Certificate2? onlyRoot)
    {
        using var chain = new X509Chain();
        chain.ChainPolicy.RevocationMode = X509RevocationMode.NoCheck;
        chain.ChainPolicy.ApplicationPolicy.Add(_serverAuthentication);
        if (onlyRoot is not null)
        {
            chain.ChainPolicy.TrustMode = X509ChainTrustMode.CustomRootTrust;
            chain.ChainPolicy.CustomTrustStore.Add(onlyRoot);
        }
        return chain.Build(server);
    }

    /// <summary>Decides after the usual checks, which secure streams and web requests make themselves.</summary>
    internal bool Accepts(X509Certificate? certificate, SslPolicyErrors errors) => errors switch
    {
        SslPolicyErrors.None => true,
        SslPolicyErrors.RemoteCertificateChainErrors when extraRoot is not null && certificate is not null =>
            ValidateCertificate(certificate.GetRawCertData()),
        _ => false,
    };
}
