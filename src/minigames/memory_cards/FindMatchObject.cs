/// <summary>A card of <see cref="FindMatch"/>.</summary>
public class FindMatchObject : MemoryCard
{
    /// <summary>The picture on the card's face.</summary>
    public Picture picture = null!;

    /// <summary>The colour of the face if the card belongs to a wrong pair.</summary>
    public Color wrongColor = Color.Red;

    /// <summary>The pair that the card belongs to. -1 if there is no second card like it.</summary>
    public int matchObjectIndex { get; set; } = -1;
    public FindMatch FindMatchGame { get; set; } = null!;

    [Callable]
    public void ButtonClicked()
    {
        if (!FindMatchGame.canClick || !CanBeTurned)
            return;
        ShowObject(true);
        FindMatchGame.FoundObject(this);
    }
}
