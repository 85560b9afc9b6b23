using System.IO.Compression;
using System.Net;
using System.Net.Http.Headers;
using Tamsel.Protocol;

public partial class CoreHTTPRequest
{
    private static readonly HttpClient _client = new(new SocketsHttpHandler
    {
        MaxConnectionsPerServer = 4,
        ConnectTimeout = TimeSpan.FromSeconds(10),
        Proxy = ServerAddress.Proxy,
        ConnectCallback = ServerAddress.Connect,
        SslOptions = SslValidationOverride.ForDownloads,
    })
    { Timeout = Timeout.InfiniteTimeSpan };

    private static readonly HashSet<Attempt> _running = [];

    /// <summary>
    /// Aborts all downloads. A core reset stops the routines that wait for them, and they must not write to files that new
    /// downloads will use.
    /// </summary>
    [CoreResetTarget]
    internal static void AbortAll()
    {
        Attempt[] running;
        lock (_running)
            running = [.. _running];
        foreach (var attempt in running)
            attempt.Abort();
    }

    /// <summary>One attempt to download. It works on other threads, and the game checks it once a frame.</summary>
    private sealed class Attempt
    {
        /// <summary>
        /// One each 0.1 s. With all attempts, a download waits as long for another program to take over the server as the game does. Without
        /// some packs, the game would start over.
        /// </summary>
        private const int ConnectRetries = (int)(NetworkManager.LongestChangeOfHost * 10 / 4);

        /// <summary>
        /// The most bytes of an answer whose size isn't known in advance, far above that of all definitions. A small packed answer could fill the
        /// disk otherwise, before its hash is checked.
        /// </summary>
        private const long LargestUnknown = 256L << 20;

        private readonly CoreHTTPRequest _request;
        private readonly bool _allowGZIP;
        private readonly CancellationTokenSource _end = new();

        /// <summary>Receives the data. Null if it stays in memory. Two downloads of the same file must not write to one place.</summary>
        private readonly string? _unfinishedPath;
        private readonly Task _work;
        private volatile float _progress;

        /// <summary>The size of the answer; 0 if unknown.</summary>
        private long _length;

        internal Attempt(CoreHTTPRequest request, bool allowGZIP)
        {
            _request = request;
            _allowGZIP = allowGZIP;
            if (request._tempDestinationPath is { } path)
                _unfinishedPath = $"{path}.{Guid.NewGuid():N}";
            lock (_running)
                _running.Add(this);
            _work = Task.Run(Work);
        }

        internal bool IsOver => _work.IsCompleted;
        internal bool HasSucceeded { get; private set; }
        internal bool HasTimedOut { get; private set; }
        internal bool WasAborted { get; private set; }
        internal int StatusCode { get; private set; } = -1;
        internal string Error { get; private set; } = "";
        internal long NeededSpace { get; private set; }
        internal byte[]? Data { get; private set; }
        internal float Progress => _progress;

        internal void Abort()
        {
            if (IsOver)
                return;
            WasAborted = true;
            _end.Cancel();
            _work.Wait(1000);
        }

        private async Task Work()
        {
            try
            {
                using var response = await Send();
                StatusCode = (int)response.StatusCode;
                if (response.IsSuccessStatusCode)
                {
                    await Receive(response);
                    HasSucceeded = true;
                }
                else
                    Error = $"\nMessage: {response.ReasonPhrase}\nData: {await response.Content.ReadAsStringAsync(_end.Token)}";
            }
            catch (OperationCanceledException)
            {
                HasTimedOut = !WasAborted;
                Error = HasTimedOut ? $"nothing arrived for {_request.StallSeconds} s" : "aborted";
            }
            catch (Exception exception) when (exception is HttpRequestException or IOException or UnauthorizedAccessException
                or InvalidOperationException or UriFormatException)
            {
                Error = exception.Message;
                // These codes of Linux and Windows mean that the disk is full or a quota is used up.
                if (exception is IOException && (exception.HResult & 0xFFFF) is 28 or 122 or 112 or 39 && NeededSpace == 0)
                    NeededSpace = Math.Max(_length, 1);
            }
            finally
            {
                if (!HasSucceeded && _unfinishedPath is { } unfinished)
                    TryDelete(unfinished);
                lock (_running)
                    _running.Remove(this);
            }
        }

        private async Task<HttpResponseMessage> Send()
        {
            for (int tries = 0; ; tries++)
            {
                var message = new HttpRequestMessage(HttpMethod.Get, _request._url);
                message.Headers.CacheControl = new CacheControlHeaderValue { NoCache = true };
                if (_allowGZIP)
                    message.Headers.AcceptEncoding.ParseAdd("gzip");
                message.Headers.AcceptEncoding.ParseAdd("identity");
                _end.CancelAfter(TimeSpan.FromSeconds(_request.StallSeconds));
                try
                {
                    return await _client.SendAsync(message, HttpCompletionOption.ResponseHeadersRead, _end.Token);
                }
                catch (HttpRequestException exception) when (tries < ConnectRetries && exception.HttpRequestError == HttpRequestError.ConnectionError)
                {
                    _end.Token.WaitHandle.WaitOne(100);
                }
            }
        }

        private async Task Receive(HttpResponseMessage response)
        {
            long length = _length = response.Content.Headers.ContentLength ?? 0;
            await using var network = await response.Content.ReadAsStreamAsync(_end.Token);
            bool isPacked = response.Content.Headers.ContentEncoding.Contains("gzip");
            await using var body = isPacked ? new GZipStream(network, CompressionMode.Decompress) : network;
            if (_unfinishedPath is not { } path)
            {
                using var memory = new MemoryStream();
                await Copy(body, memory, length);
                Data = memory.ToArray();
                return;
            }
            if (!CoreSharedUtils.CanFitBytesOnDisk(length))
            {
                NeededSpace = length;
                throw new IOException($"the disk has no room for {length} bytes");
            }
            await using (var file = new FileStream(path, FileMode.Create, FileAccess.Write, FileShare.None))
                await Copy(body, file, isPacked || length == 0 ? _request._forcedFinalSize * 1048576L : length);
            if (_request._expectedHash is { } expected && ContentHash.OfFile(path) is var hash && hash != expected)
                throw new IOException($"the file has the hash {hash} instead of {expected}");
            File.Move(path, _request._destinationPath!, overwrite: true);
        }

        private async Task Copy(Stream from, Stream to, long length)
        {
            byte[] buffer = new byte[1 << 16];
            for (long received = 0; ;)
            {
                // The timeout begins again with each piece of data: a slow connection is not a dead one.
                _end.CancelAfter(TimeSpan.FromSeconds(_request.StallSeconds));
                int count = await from.ReadAsync(buffer, _end.Token);
                if (count == 0)
                    return;
                await to.WriteAsync(buffer.AsMemory(0, count), _end.Token);
                received += count;
                if (received > Math.Max(length, LargestUnknown))
                    throw new IOException("the answer is far too large");
                if (length > 0)
                    _progress = received * 100f / length;
            }
        }

        private static void TryDelete(string file)
        {
            try
            {
                File.Delete(file);
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                Dbg.LogError($"#CoreHTTP# Exception while deleting {file}\n{exception.Message}");
            }
        }
    }
}
