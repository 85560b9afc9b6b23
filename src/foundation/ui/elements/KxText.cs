/// <summary>A label that must have an id for its text.</summary>
public class KxText : KxTextLabel
{
    protected override bool NeedsLocalization => true;
}
