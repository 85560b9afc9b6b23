/*
 * Supplies one self-signed certificate, with its private key, for as long as the server runs. The
 * constructor does all the work: it keeps the stored certificate if that can be read and its dates
 * fit, and otherwise makes, stores and loads a new one. The dates are checked only here, so
 * renewal needs a restart. A new certificate has a new key, so trust in the old one doesn't carry
 * over to it.
 */
using System.Net;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Microsoft.Extensions.Logging;
using Tamsel.Protocol;

namespace Tamsel.Server;

/// <summary>
/// The certificate of the secure links. The server makes it at its first start, and again before it expires or when its file is
/// damaged.
/// </summary>
[ServerPart]
internal sealed class LinkCertificate
{
    private static readonly TimeSpan _lifetime = TimeSpan.FromDays(800);
    /// <summary>
    /// With 800 days of life, a start 739 days after the making keeps the certificate, and one
    /// after 740 days replaces it.
    /// </summary>
    private static readonly TimeSpan _renewBefore = TimeSpan.FromDays(60);

    public LinkCertificate(ServerOptions options, TimeProvider time, ILogger<LinkCertificate> log)
    {
        string file = Path.Combine(options.DataFolder, "links.pfx");
        var now = time.GetUtcNow();
        // One from the future was made while the machine's clock was ahead. Clients refuse it until that day comes.
        if (ReadFile(file, log) is { } stored && stored.NotBefore.ToUniversalTime() <= now.UtcDateTime
            && stored.NotAfter.ToUniversalTime() > now.UtcDateTime + _renewBefore)
        {
            Certificate = stored;
            return;
        }
        byte[] data = Make(now);
        // Storing comes before use: if the write fails, the constructor throws, and no certificate
        // is served that the next start couldn't find.
        PrivateFiles.Write(file, data);
        Certificate = Load(data);
    }

    public X509Certificate2 Certificate { get; }

    /// <summary>The certificate as text, without its private key.</summary>
    public string Pem => Certificate.ExportCertificatePem();

    /// <summary>
    /// Returns null if the file is missing, damaged or without a private key, and each of these
    /// leads to a new certificate. An IOException isn't caught, so a file that merely can't be
    /// opened is not replaced.
    /// </summary>
    private static X509Certificate2? ReadFile(string file, ILogger log)
    {
        if (!File.Exists(file))
            return null;
        try
        {
            var stored = Load(File.ReadAllBytes(file));
            return stored.HasPrivateKey ? stored : null;
        }
        catch (CryptographicException problem)
        {
            log.LogWarning("\"{File}\" is damaged, so the server makes a new certificate: {Problem}", file, problem.Message);
            return null;
        }
    }

    private static X509Certificate2 Load(byte[] data) => X509CertificateLoader.LoadPkcs12(data, null);

    private static byte[] Make(DateTimeOffset now)
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var request = new CertificateRequest("CN=Tamsel on this machine", key, HashAlgorithmName.SHA256);
        var names = new SubjectAlternativeNameBuilder();
        // Clients compare the address they connect to with these names. The host must be a literal
        // IP address, or Parse throws.
        names.AddIpAddress(IPAddress.Parse(ServerAddress.Host));
        names.AddDnsName("localhost");
        request.CertificateExtensions.Add(names.Build());
        // Marks the certificate as an authority, without a limit on the path length. Together with
        // KeyCertSign below, this lets clients install it as a root of its own.
        request.CertificateExtensions.Add(new X509BasicConstraintsExtension(true, false, 0, true));
        request.CertificateExtensions.Add(new X509KeyUsageExtension(X509KeyUsageFlags.DigitalSignature | X509KeyUsageFlags.KeyCertSign, true));
        const string serverAuthentication = "1.3.6.1.5.5.7.3.1";
        request.CertificateExtensions.Add(new X509EnhancedKeyUsageExtension([new Oid(serverAuthentication)], false));
        // Starting a day early lets clients whose clocks are somewhat behind accept it at once.
        using var certificate = request.CreateSelfSigned(now.AddDays(-1), now + _lifetime);
        // The export includes the private key and has no password, which matches the null in Load.
        return certificate.Export(X509ContentType.Pkcs12);
    }
}
