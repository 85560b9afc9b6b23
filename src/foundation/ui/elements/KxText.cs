/// <summary>A label that must have an id for its text.</summary>
[NotYetUsed("For labels that must not be without an id. All others are a KxTextLabel.")]
public class KxText : KxTextLabel
{
    protected override bool NeedsLocalization => true;
}
