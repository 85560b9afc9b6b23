using System.Net;

/// <summary>
/// Downloads a short text or a file from the content server. A file appears in its place only when it is complete. A failed
/// attempt is repeated up to three times. Create a new object for each download.
/// </summary>
public partial class CoreHTTPRequest : IDisposable
{
    /// <summary>How often a failed attempt is repeated.</summary>
    public int Retries { get; init; } = 3;

    public enum ErrorMessageLogType { None = 0, Report = 1, Error = 2 }

    private string _url = "";
    private string? _tempDestinationPath;
    private string? _destinationPath;
    private string? _expectedHash;
    private int _forcedFinalSize = -1;
    private bool _allowErrorLogs = true;
    private Attempt? _attempt;
    private bool _webRequestSucceeded;
    private int _webRequestRetries;

    public bool Succeeded => _webRequestSucceeded || _attempt is { IsOver: true, HasSucceeded: true };
    public bool Finished => _attempt is { IsOver: true };

    /// <summary>The progress of the download in percent.</summary>
    public float Progress => _attempt?.Progress ?? 0;

    /// <summary>The HTTP status of the last answer; -1 without one.</summary>
    public int StatusCode => _attempt?.StatusCode ?? -1;

    /// <summary>An attempt fails when no data arrives for this long.</summary>
    public double StallSeconds { get; init; } = 20;

    public string? DataAsText => DataAsBytes is { } bytes ? Encoding.UTF8.GetString(bytes) : null;
    public byte[]? DataAsBytes => Succeeded ? _attempt?.Data : null;

    /// <summary>True if the disk has no room for the file.</summary>
    public bool IsOutOfSpace => _attempt is { NeededSpace: > 0 };

    /// <summary>The size in bytes of a file that does not fit on the disk.</summary>
    public long NeededSpace => _attempt?.NeededSpace ?? 0;

    public IEnumerator DownloadText(string inURL)
    {
        _url = inURL;
        yield return Run(allowGZIP: true, null);
    }

    /// <param name="inTempDestinationPath">Receives the data. On the disk of the destination, the file can be moved there in one step.</param>
    /// <param name="inProgressResult">Called each frame with the progress in percent.</param>
    /// <param name="inForcedFinalSize">The expected size in MiB, for the progress, if the server does not report the size.</param>
    /// <param name="inExpectedHash">The file's <see cref="ContentHash"/>. A file with another hash counts as damaged.</param>
    public IEnumerator DownloadBinary(string inURL, string inTempDestinationPath, string inDestinationPath, Action<float>? inProgressResult = null,
        bool inAllowGZIP = false, int inForcedFinalSize = -1, bool inAllowErrorLogs = true, string? inExpectedHash = null)
    {
        (_url, _tempDestinationPath, _destinationPath) = (inURL, inTempDestinationPath, inDestinationPath);
        (_forcedFinalSize, _allowErrorLogs, _expectedHash) = (inForcedFinalSize, inAllowErrorLogs, inExpectedHash);
        yield return Run(inAllowGZIP, inProgressResult);
    }

    [NotYetUsed("Yield DownloadText or DownloadBinary: they end together with the request.")]
    public IEnumerator WaitUntilFinished()
    {
        while (!Finished)
            yield return null;
    }

    private IEnumerator Run(bool allowGZIP, Action<float>? progress)
    {
        _webRequestRetries = 0;
        while (true)
        {
            Dispose();
            _attempt = new Attempt(this, allowGZIP);
            while (!_attempt.IsOver)
            {
                progress?.Invoke(Progress);
                yield return null;
            }
            if (_attempt.HasSucceeded)
            {
                _webRequestSucceeded = true;
                break;
            }
            // Another attempt would not help against a missing file or a full disk.
            if (StatusCode == (int)HttpStatusCode.NotFound || IsOutOfSpace || _attempt.WasAborted)
                break;
            _webRequestRetries++;
            if (_allowErrorLogs)
            {
                Dbg.LogError(_webRequestRetries <= Retries
                    ? $"#CoreHTTP# Retrying {_url}, on retry {_webRequestRetries}: {_attempt.Error}"
                    : $"#CoreHTTP# Retried {_url} too many times! Giving up: {_attempt.Error}");
            }
            if (_webRequestRetries > Retries)
                break;
        }
    }

    /// <summary>Describes the failure for the log. Null after a success.</summary>
    public string? ErrorMessage(ErrorMessageLogType inLogType = ErrorMessageLogType.None)
    {
        if (Succeeded)
            return null;
        string message = $"Downloading {_url} Failed\nStatusCode: {StatusCode}\nRetries: {_webRequestRetries}\n"
            + $"Error: {_attempt?.Error}\nTimedOut: {_attempt?.HasTimedOut == true}";
        if (_allowErrorLogs && inLogType == ErrorMessageLogType.Error)
            Dbg.LogError($"#CoreHTTP# {message}");
        else if (_allowErrorLogs && inLogType == ErrorMessageLogType.Report)
            Dbg.Report($"#CoreHTTP# {message}");
        return message;
    }

    /// <summary>Aborts a download that is still running.</summary>
    public void Dispose()
    {
        _attempt?.Abort();
        GC.SuppressFinalize(this);
    }
}
