public enum CodeHintType
{
    None = 0,

    /// <summary>A right colour in a wrong position.</summary>
    WrongPlace = 1,

    /// <summary>A right colour in its position.</summary>
    CorrectPlace = 2,
}

/// <summary>The answer to a guess. It only tells how many colours are right: the first hint says nothing about the first position.</summary>
public class CodeHint
{
    public CodeHint() { }

    public CodeHint(int correctPositions, int wrongPositions)
    {
        for (int i = 0; i < correctPositions; i++)
            AddHint(CodeHintType.CorrectPlace);
        for (int i = 0; i < wrongPositions; i++)
            AddHint(CodeHintType.WrongPlace);
    }

    public List<CodeHintType> hints { get; } = [];

    public void AddHint(CodeHintType h) => hints.Add(h);

    [NotYetUsed("For hints that are used again.")]
    public void ClearHints() => hints.Clear();

    public int Count(CodeHintType type) => hints.Count(hint => hint == type);

    public bool IsMatch(int codeLength) => Count(CodeHintType.CorrectPlace) >= codeLength;
}
