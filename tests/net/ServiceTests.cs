/*
 * Tests the services around the game connection: chat and voice links, downloads over TLS, web
 * requests, typed answers and analytics. Most tests call StartGame first and then let game time
 * pass with Until, Run or Await until a result is there. Some bring their own listener to play a
 * server with a strange certificate or one that never answers. The analytics tests look at the
 * result from the other side, by reading the server's database.
 */
using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Authentication;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;
using Tamsel.Protocol;
using Tamsel.Server;

namespace Tamsel.Net.Tests;

public class ServiceTests : NetTest
{
    [Fact]
    public void Chat_and_voice_start_their_sessions_and_come_back_after_a_loss()
    {
        StartGame();
        // A refusal counts 100 and a success 1, so exactly 100 means one refusal and no success. A
        // sum such as 101 or 200 would never satisfy the wait below.
        int chat = 0, voice = 0, lost = 0;
        CoreMessageManager.AddListener<ChatSessionStartMessage>(message => chat += message.Success ? 1 : 100);
        CoreMessageManager.AddListener<VoiceChatSessionStartMessage>(message => voice += message.Success ? 1 : 100);
        CoreMessageManager.AddListener<ChatConnectionLostMessage>(_ => lost++);
        LogIn();
        NetworkManager.ConnectConnections();
        // This test has no local user, so the sessions are refused. The connections must stay open.
        Until(() => chat == 100 && voice == 100);
        Assert.True(NetworkManager.ChatServiceConnection!.IsConnected);

        // The server drops a chat link that sends a command it doesn't know. The game must notice
        // the loss once, connect again by itself, and leave the voice link alone.
        NetworkManager.SendChatServiceRequest(new PersistentServiceRequest { cmd = "unknown" });
        Until(() => lost == 1);
        Until(() => NetworkManager.ChatServiceConnection.IsConnected);
        Assert.True(NetworkManager.VoiceChatServiceConnection!.IsConnected);
    }

    [Fact]
    public void A_link_without_the_server_s_certificate_is_refused_and_tried_again()
    {
        StartGame();
        // Has to be changed before Init, which hands this environment to the link.
        NetworkManager.Environment!.extraRootCertificate = "";
        var outcomes = new List<bool>();
        CoreMessageManager.AddListener<ChatConnectMessage>(message => outcomes.Add(message.Success));
        var link = new ChatServiceConnection();
        link.Init(NetworkManager.Environment);
        link.Connect();
        // This link is made by hand, so its events are handled only when the loop calls
        // ProcessEventQueue. Three outcomes show that it goes on trying after a refusal.
        Until(() =>
        {
            link.ProcessEventQueue();
            return outcomes.Count == 3;
        });
        link.Disconnect();
        Assert.DoesNotContain(true, outcomes);
    }

    [Fact]
    public void Downloads_trust_the_root_certificate_of_their_environment_and_no_stranger()
    {
        StartGame();
        using var key = ECDsa.Create();
        var wish = new CertificateRequest("CN=content", key, HashAlgorithmName.SHA256);
        var names = new SubjectAlternativeNameBuilder();
        // The name must match the host of the address below. Otherwise the download would fail
        // even with a trusted root.
        names.AddDnsName("localhost");
        wish.CertificateExtensions.Add(names.Build());
        using var made = wish.CreateSelfSigned(DateTimeOffset.UtcNow.AddDays(-1), DateTimeOffset.UtcNow.AddDays(1));
        // The way through PFX gives the certificate a key that SslStream can also use on Windows,
        // where a key that exists only in memory isn't accepted for a server.
        using var certificate = X509CertificateLoader.LoadPkcs12(made.Export(X509ContentType.Pfx), null);
        // Port 0 lets the system choose a free one. DualMode accepts IPv4 too, since localhost can
        // resolve to either kind of address.
        using var listener = new TcpListener(IPAddress.IPv6Any, 0) { Server = { DualMode = true } };
        listener.Start();
        Serve().FireAndForget();
        // The same server is asked twice, and only the trusted root changes in between. So the
        // null here comes from the certificate and not from the listener.
        Assert.Null(Download());
        ExpectError("Retried https");
        NetworkManager.Environment!.extraRootCertificate = certificate.ExportCertificatePem();
        Assert.Equal("hello", Download());

        string? Download()
        {
            // Without retries, each download makes one connection, which fits the two guests that
            // Serve expects.
            var download = new CoreHTTPRequest { Retries = 0 };
            GCR.instance!.StartRoutine(download.DownloadText($"https://localhost:{((IPEndPoint)listener.LocalEndpoint).Port}/"));
            Until(() => download.Finished);
            Run(0.1f);
            return download.DataAsText;
        }

        async Task Serve()
        {
            // One guest for the refused download and one for the accepted one.
            for (int guests = 0; guests < 2; guests++)
            {
                using var guest = await listener.AcceptTcpClientAsync();
                await using var stream = new SslStream(guest.GetStream());
                try
                {
                    await stream.AuthenticateAsServerAsync(certificate);
                    // The request is read but not looked at. Any path gets the same answer, whose
                    // Content-Length of 5 is the length of "hello".
                    _ = await stream.ReadAsync(new byte[4096]);
                    await stream.WriteAsync("HTTP/1.1 200 OK\r\nContent-Length: 5\r\nConnection: close\r\n\r\nhello"u8.ToArray());
                }
                catch (Exception refused) when (refused is IOException or AuthenticationException)
                {
                    // The guest doesn't trust this server.
                }
            }
        }
    }

    [Fact]
    public void A_proxy_for_the_web_does_not_keep_the_game_from_the_server_on_this_machine()
    {
        // The default proxy belongs to the whole process, so it is put back in the finally block
        // even if the test fails.
        var own = HttpClient.DefaultProxy;
        HttpClient.DefaultProxy = new WebProxy("http://127.0.0.1:1");
        try
        {
            StartGame();
            // The proxy address leads to no proxy, so status 200 is possible only if the request
            // goes around it.
            Assert.Equal(200, Await(WebUtils.GetAsync($"{Web}/ca/request-token", false)).status);
        }
        finally
        {
            HttpClient.DefaultProxy = own;
        }
    }

    [Fact]
    public void A_request_that_nobody_answers_ends_after_ten_seconds_and_its_log_line_keeps_secrets()
    {
        StartGame();
        // The system completes the connection for a listener that has started, but nobody accepts
        // it here. The client is connected and waits in vain for an answer.
        using var silent = new TcpListener(IPAddress.Loopback, 0);
        silent.Start();
        var request = WebUtils.GetAsync<JsonRecord>($"http://{silent.LocalEndpoint}/a/reset/secret?more=secret", true);
        // Just short of the limit of ten seconds, to show that the request doesn't give up too
        // early.
        Run(9.9f);
        Assert.False(request.IsCompleted);
        var answer = Await(request);
        // Without an HTTP answer, the status is -1 and the body is null.
        Assert.Equal((-1, false, null), (answer.status, answer.IsSuccess, answer.body));
        ExpectError($"for url=http://{silent.LocalEndpoint}/a/reset");
    }

    /// <summary>
    /// A path without a host and a scheme without a host are both incomplete. The request ends with
    /// status -1 instead of an exception.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("/a/authenticate")]
    [InlineData("http://")]
    public void A_request_without_a_proper_address_fails(string address)
    {
        StartGame();
        Assert.Equal(-1, Await(WebUtils.GetAsync(address, false)).status);
        ExpectError("The address is not complete");
    }

    public class JsonRecord
    {
        public string error = "";
        /// <summary>
        /// Not zero, so that a test can tell a default that was kept from a value that was read.
        /// </summary>
        public int count = 7;
    }

    /// <summary>
    /// Success depends on the status alone and ends at 299. A refusal such as 401 still has its
    /// body read, while the broken JSON of the second-last row leaves the defaults without an
    /// exception. In the last row, the error "z" isn't taken over. The raw body is kept in each
    /// case.
    /// </summary>
    [Theory]
    [InlineData(200, "{\"error\":\"x\",\"other\":1}", "x", 7, true)]
    [InlineData(401, "{\"error\":\"y\",\"count\":2}", "y", 2, false)]
    [InlineData(299, "{\"error\":", "", 7, true)]
    [InlineData(300, " {\"error\":\"z\"}", "", 7, false)]
    public void Answers_are_read_into_objects(int status, string body, string error, int count, bool success)
    {
        var typed = new WWWResponse<JsonRecord>(new WWWResponse { status = status, body = body });
        Assert.Equal((error, count, success, body), (typed.value.error, typed.value.count, typed.IsSuccess, typed.body));
    }

    [Fact]
    public void The_first_opening_is_counted_once()
    {
        // The manager has to be in the core while the game starts, because the start itself
        // reports the first opening.
        static void WithAnalytics(GameCore core) => core.analyticsManager = Template<AnalyticsManager>("platform/AnalyticsManager");
        StartGame(WithAnalytics);
        AnalyticsManager.Event_UsernameError("🦊");
        // A second report of the same opening. Only one may reach the server, so two records are
        // expected with the username error.
        AnalyticsManager.instance!.Event_OpenAppForFirstTime();
        List<string> records = [];
        Until(() => (records = Records()).Count == 2);
        // Looks for the record by its text, as the order of arrival doesn't matter.
        var first = JsonNode.Parse(records.Find(record => record.Contains("first open"))!)!;
        // The order of the keys is compared too, not just their presence.
        Assert.Equal(["category", "subcategory", "label", "ts", "data"], first.AsObject().Select(member => member.Key));
        Assert.Equal(["platform", "install_uuid", "step", "isError", "step_order"], first["data"]!.AsObject().Select(member => member.Key));
        Assert.Equal("username 🦊", (string)JsonNode.Parse(records.Find(record => !record.Contains("first open"))!)!["data"]!["step"]!);
    }

    [Fact]
    public void Players_can_opt_out_of_analytics()
    {
        static void WithAnalytics(GameCore core) => core.analyticsManager = Template<AnalyticsManager>("platform/AnalyticsManager");
        // Set before the start, since the first opening would otherwise be reported already.
        LocalSaveManager.instance.SetBool("AnalyticsOptOut", true);
        StartGame(WithAnalytics);
        AnalyticsManager.Event_EmailSuccess();
        Run(2);
        Assert.Empty(Records());

        LocalSaveManager.instance.SetBool("AnalyticsOptOut", false);
        Restart();
        StartGame(WithAnalytics);
        // The first opening was not used up by the session without analytics. The event from that
        // session isn't sent later: the only record is the opening.
        Until(() => Records().Count == 1);
        Assert.Contains("first open", Records()[0]);
    }

    private List<string> Records()
    {
        // Opens the file only for reading, beside the running server. Without pooling, the file is
        // closed at the end of the method and can't block a restart or the removal of the folder.
        using var database = new SqliteConnection($"Data Source={Path.Combine(DataFolder, "server", "server.db")};Mode=ReadOnly;Pooling=False");
        database.Open();
        using var command = database.CreateCommand();
        command.CommandText = "SELECT text FROM reports";
        using var reader = command.ExecuteReader();
        var texts = new List<string>();
        while (reader.Read())
            texts.Add(reader.GetString(0));
        return texts;
    }
}
