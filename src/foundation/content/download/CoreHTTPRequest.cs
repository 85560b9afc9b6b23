using System.Net;

/// <summary>
/// One download from the content server: a short text, or a file that is in place only once it is whole. A failed attempt is
/// followed by up to three more. Make a new object for each download.
/// </summary>
public partial class CoreHTTPRequest : IDisposable
{
    /// <summary>How often a failed attempt is followed by another one.</summary>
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

    /// <summary>In percent.</summary>
    public float Progress => _attempt?.Progress ?? 0;

    /// <summary>Of the last answer; -1 without one.</summary>
    public int StatusCode => _attempt?.StatusCode ?? -1;

    public string? DataAsText => DataAsBytes is { } bytes ? Encoding.UTF8.GetString(bytes) : null;
    public byte[]? DataAsBytes => Succeeded ? _attempt?.Data : null;

    /// <summary>The disk had no room for the file.</summary>
    public bool IsOutOfSpace => _attempt is { NeededSpace: > 0 };

    /// <summary>Bytes that did not fit on the disk.</summary>
    public long NeededSpace => _attempt?.NeededSpace ?? 0;

    // --- Routines -----------------------------------------------------------------------------------------------

    public IEnumerator DownloadText(string inURL)
    {
        _url = inURL;
        yield return Run(allowGZIP: true, null);
    }

    /// <param name="inTempDestinationPath">Receives the data; beside the final place, so that it can be moved there in one step.</param>
    /// <param name="inProgressResult">Gets the progress in percent each frame.</param>
    /// <param name="inForcedFinalSize">In MiB: what the progress counts against if the server does not tell the size.</param>
    /// <param name="inExpectedHash">See <see cref="ContentHash"/>. A file with another one counts as damaged on its way.</param>
    public IEnumerator DownloadBinary(string inURL, string inTempDestinationPath, string inDestinationPath, Action<float>? inProgressResult = null,
        bool inAllowGZIP = false, int inForcedFinalSize = -1, bool inAllowErrorLogs = true, string? inExpectedHash = null)
    {
        (_url, _tempDestinationPath, _destinationPath) = (inURL, inTempDestinationPath, inDestinationPath);
        (_forcedFinalSize, _allowErrorLogs, _expectedHash) = (inForcedFinalSize, inAllowErrorLogs, inExpectedHash);
        yield return Run(inAllowGZIP, inProgressResult);
    }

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
            // What is not there, or has no place here, will not be better next time.
            if (StatusCode == (int)HttpStatusCode.NotFound || IsOutOfSpace || _attempt.WasAborted)
                break;
            _webRequestRetries++;
            if (_allowErrorLogs)
            {
                Dbg.LogError(_webRequestRetries <= Retries
                    ? $"#CoreHTTP# Retrying {_url}, on retry {_webRequestRetries}"
                    : $"#CoreHTTP# Retried {_url} too many times! Giving up");
            }
            if (_webRequestRetries > Retries)
                break;
        }
    }

    // --- Failures -----------------------------------------------------------------------------------------------

    /// <summary>What went wrong, for the log; none after a success.</summary>
    public string? ErrorMessage(ErrorMessageLogType inLogType = ErrorMessageLogType.None)
    {
        if (Succeeded)
            return null;
        string message = $"Downloading {_url} Failed\nStatusCode: {StatusCode}\nRetries: {_webRequestRetries}\nError: {_attempt?.Error}\nTimedOut: {_attempt?.HasTimedOut == true}";
        if (_allowErrorLogs && inLogType == ErrorMessageLogType.Error)
            Dbg.LogError($"#CoreHTTP# {message}");
        else if (_allowErrorLogs && inLogType == ErrorMessageLogType.Report)
            Dbg.Report($"#CoreHTTP# {message}");
        return message;
    }

    /// <summary>Aborts what is under way.</summary>
    public void Dispose()
    {
        _attempt?.Abort();
        GC.SuppressFinalize(this);
    }
}
