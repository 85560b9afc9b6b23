/// <summary>A row of colours: a guess, or the secret that it is compared with.</summary>
public class Code
{
    // The tutorial plays by itself, so its codes are known.
    public static readonly CodeColor[] TutorialSecret = [CodeColor.Red, CodeColor.Yellow, CodeColor.Blue];
    public static readonly CodeColor[] TutorialFirstGuess = [CodeColor.Blue, CodeColor.Yellow, CodeColor.Red];
    public static readonly CodeColor[] TutorialSecondGuess = [CodeColor.Red, CodeColor.Yellow, CodeColor.Blue];

    public Code() { }

    public Code(IEnumerable<CodeColor> colors) => SetCode(colors);

    public int codeLength { get; private set; }

    /// <summary>Position 0 comes first.</summary>
    public List<CodeColor> sequence { get; private set; } = [];

    [NotYetUsed("For codes that are made step by step. The game makes them whole.")]
    public void SetCodeLength(int n) => (codeLength, sequence) = (n, [.. Enumerable.Repeat(CodeColor.None, Math.Max(0, n))]);

    public void SetCode(IEnumerable<CodeColor> colors)
    {
        sequence = [.. colors];
        codeLength = sequence.Count;
    }

    [NotYetUsed("For codes that are made step by step. The game makes them whole.")]
    public void SetCodeAtIndex(int i, CodeColor c) => sequence[i] = c;

    /// <summary>A code can have empty positions, but not only those.</summary>
    public bool IsCodeValid => sequence.Count == codeLength && sequence.Exists(static color => color != CodeColor.None);

    public override string ToString() => $"Secret Code = ({string.Join(',', sequence)})";
}
