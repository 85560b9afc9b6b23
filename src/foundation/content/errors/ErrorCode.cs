using System.Runtime.CompilerServices;

/// <summary>
/// A numbered error. Each number has one instance; <see cref="WithSubCode"/> makes a copy with details. The core's codes run
/// from 0 to 999, those of the game (<see cref="TamselErrorCode"/>) from 1000 to 1999.
/// </summary>
public partial class ErrorCode
{
    protected ErrorCode(int code, string internalErrorText, bool isShownAsError, string? subcode = null)
    {
        Code = code;
        InternalErrorText = internalErrorText;
        IsShownAsError = isShownAsError;
        Subcode = subcode;
    }

    public int Code { get; }

    /// <summary>Details of one report, such as an HTTP status.</summary>
    public string? Subcode { get; }
    public string InternalErrorText { get; }

    /// <summary>True if players read "Error Code" before the number, false for "Code".</summary>
    public bool IsShownAsError { get; }

    /// <summary>A copy with the details of one report.</summary>
    public ErrorCode WithSubCode(string subCode) => new(Code, InternalErrorText, IsShownAsError, subCode);

    public override bool Equals(object? other) => other is ErrorCode code && code.Code == Code;

    public override int GetHashCode() => Code.GetHashCode();

    public override string ToString() => ToString(displayInternalErrorText: false);

    public string ToString(bool displayInternalErrorText) =>
        ToString(IsShownAsError ? "Error Code" : "Code", displayInternalErrorText ? $" {InternalErrorText}" : "");

    /// <summary>The short form in the player's language.</summary>
    /// <param name="kind">"Error Code" or "Code", translated.</param>
    /// <param name="details">Stands after the number.</param>
    internal string ToString(string kind, string details = "") => $"{kind}: {Code}{(Subcode is null ? "" : $"-{Subcode}")}{details}.";

    /// <summary>A class of its own, so that the table exists before the first code is defined.</summary>
    private static class Registry
    {
        internal static readonly SortedDictionary<int, ErrorCode> Codes = [];
    }

    /// <summary>All codes of all classes, even of those that nobody has used yet.</summary>
    private static SortedDictionary<int, ErrorCode> All
    {
        get
        {
            RuntimeHelpers.RunClassConstructor(typeof(ErrorCode).TypeHandle);
            RuntimeHelpers.RunClassConstructor(typeof(TamselErrorCode).TypeHandle);
            return Registry.Codes;
        }
    }

    protected static ErrorCode Register(ErrorCode code, int lowerBound, int upperBound)
    {
        if (string.IsNullOrWhiteSpace(code.InternalErrorText))
            throw new ArgumentException("A value for \"internalErrorText\" must be provided");
        if (code.Code < lowerBound || code.Code > upperBound)
            throw new ArgumentException($"Error code {code.Code} is out of range [{lowerBound}, {upperBound}] for the ErrorCode class");
        if (!Registry.Codes.TryAdd(code.Code, code))
            throw new ArgumentException($"Duplicate error code {code.Code}");
        return code;
    }

    public static bool Contains(int code) => All.ContainsKey(code);

    /// <summary>The code with this number. It must exist.</summary>
    public static ErrorCode Get(int code) => All[code];

    public static List<int> GetAllCodes() => [.. All.Keys];
}
