using System.Net;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Tamsel.Protocol;

namespace Tamsel.Server;

/// <summary>What the secure links prove themselves with. The server makes it on its first start, and anew before it runs out.</summary>
[ServerPart]
internal sealed class LinkCertificate
{
    private static readonly TimeSpan _life = TimeSpan.FromDays(800);
    private static readonly TimeSpan _renewBefore = TimeSpan.FromDays(60);

    public LinkCertificate(ServerOptions options, TimeProvider time)
    {
        string file = Path.Combine(options.DataFolder, "links.pfx");
        var now = time.GetUtcNow();
        if (File.Exists(file) && Load(File.ReadAllBytes(file)) is { } kept && kept.NotAfter.ToUniversalTime() > now.UtcDateTime + _renewBefore)
        {
            Certificate = kept;
            return;
        }
        byte[] made = Make(now);
        PrivateFiles.Write(file, made);
        Certificate = Load(made);
    }

    public X509Certificate2 Certificate { get; }

    /// <summary>Without the key.</summary>
    public string Pem => Certificate.ExportCertificatePem();

    private static X509Certificate2 Load(byte[] file) => X509CertificateLoader.LoadPkcs12(file, null);

    private static byte[] Make(DateTimeOffset now)
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var request = new CertificateRequest("CN=Tamsel on this machine", key, HashAlgorithmName.SHA256);
        var names = new SubjectAlternativeNameBuilder();
        names.AddIpAddress(IPAddress.Parse(ServerAddress.Host));
        names.AddDnsName("localhost");
        request.CertificateExtensions.Add(names.Build());
        request.CertificateExtensions.Add(new X509BasicConstraintsExtension(true, false, 0, true));
        request.CertificateExtensions.Add(new X509KeyUsageExtension(X509KeyUsageFlags.DigitalSignature | X509KeyUsageFlags.KeyCertSign, true));
        request.CertificateExtensions.Add(new X509EnhancedKeyUsageExtension([new Oid("1.3.6.1.5.5.7.3.1")], false));
        using var certificate = request.CreateSelfSigned(now.AddDays(-1), now + _life);
        return certificate.Export(X509ContentType.Pkcs12);
    }
}
