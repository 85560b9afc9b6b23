/// <summary>A guess and its answer.</summary>
public class CodeAttempt(Code code, CodeHint hint)
{
    /// <summary>
    /// Starts with a fresh hint, for an attempt that is answered later.
    /// </summary>
    public CodeAttempt(Code code) : this(code, new CodeHint()) { }

    public Code Code { get; } = code;
    public CodeHint Hint { get; } = hint;

    public bool AllHintsCorrect => Hint.Count(CodeHintType.CorrectPlace) == Code.codeLength;
    /// <summary>
    /// TrueForAll is also true for an empty list, so an attempt without any hints counts as all
    /// wrong.
    /// </summary>
    public bool AllHintsWrong => Hint.hints.TrueForAll(static hint => hint == CodeHintType.None);
    public bool HasWrongPlaceHint => Hint.Count(CodeHintType.WrongPlace) > 0;
    public bool HasCorrectPlaceHint => Hint.Count(CodeHintType.CorrectPlace) > 0;

    /// <summary>Empty positions count like a colour.</summary>
    public bool HasDuplicates => Code.sequence.Distinct().Count() < Code.sequence.Count;

    /// <summary>Answers the attempt without the server, and fills <see cref="Hint"/>.</summary>
    /// <returns>Whether the code is solved.</returns>
    public bool TutorialCompareToCode(Code? secret)
    {
        // The null test comes first because the later ones read the secret. Only the first fault
        // found is logged.
        string? fault = secret is null ? "code is NULL"
            : !Code.IsCodeValid || !secret.IsCodeValid ? "code(s) not valid"
            : Code.codeLength != secret.codeLength ? "codes have different lengths"
            : null;
        if (fault is not null)
        {
            Dbg.LogError($"ERROR: Can't compare code, {fault}");
            return false;
        }
        var (correct, misplaced) = CodeBreakerRules.Compare(Code.sequence, secret!.sequence);
        // The hints are appended to those already there, so call this once for each attempt; a
        // second call would add a second set.
        Hint.hints.AddRange(new CodeHint(correct, misplaced).hints);
        return Hint.IsMatch(Code.codeLength);
    }
}
