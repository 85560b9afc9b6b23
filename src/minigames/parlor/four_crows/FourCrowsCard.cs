/// <summary>A card of Ziro Vodor. Those of the dealer get their value only when they are turned over.</summary>
public class FourCrowsCard : ParlorPiece, IPointerDown, IPointerUp
{
    public enum ECardType { Positive2 = 0, Positive1 = 1, Negative1 = 2, Negative2 = 3, Skip = 4 }

    private const float PlayerTilt = -32, DealerTilt = -62;

    [Authored] private KxTextLabel _value;

    /// <summary>One picture for each type.</summary>
    [Authored] private SceneObject[] _cardFaces = [];

    [Runtime] public bool canSelect;

    private FourCrowsGame _game = null!;
    private Transform _place = null!;
    private Routine? _move;

    public int cardValue { get; private set; }

    public void InitCard(FourCrowsGame game, ECardType? type)
    {
        (_game, canSelect) = (game, false);
        SetCardFace(type);
    }

    private void SetCardFace(ECardType? type)
    {
        for (int i = 0; i < _cardFaces.Length; i++)
            _cardFaces[i].SetActive(i == (int?)type);
        cardValue = type is null ? 0 : FourCrowsRules.ValueOf((int)type);
        _value.Text = type is null ? "" : cardValue > 0 ? $"+{cardValue}" : $"{cardValue}".Replace('-', '−');
    }

    /// <summary>Brings the card from the deck to a hand.</summary>
    public IEnumerator Deal(Transform place, bool isPlayers, float seconds)
    {
        _place = place;
        yield return Glide(place.Position, isPlayers ? Rotations.FromAngles(PlayerTilt, 0, 0) : Rotations.FromAngles(DealerTilt, 0, 180), seconds);
        canSelect = isPlayers;
    }

    /// <summary>Lays the card on the table.</summary>
    public IEnumerator Play(Transform place, bool faceUp, float seconds)
    {
        StopRoutine(_move);
        (_place, canSelect) = (place, false);
        yield return Glide(place.Position, Rotations.FromAngles(0, 0, faceUp ? 0 : 180), seconds);
    }

    /// <summary>Turns the dealer's card over, and shows what it is.</summary>
    public IEnumerator DealerFlip(ECardType type, float seconds)
    {
        SetCardFace(type);
        yield return TurnOver(seconds);
    }

    /// <summary>Moves a card that the player holds.</summary>
    public void Drag(Vector3 to)
    {
        StopRoutine(_move);
        Transform.Position = to;
        Transform.Rotation = Quaternion.Identity;
    }

    public void OnPointerDown(PointerEvent pointer)
    {
        // The card in the hand follows the first finger, so a second finger can't take one.
        if (canSelect && pointer.MovesMouse)
            _game.PickupCard(this);
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        if (pointer.MovesMouse)
            _game.DropCard(this);
    }

    /// <summary>Brings the card back to the deck, with its face down.</summary>
    public IEnumerator Return(Transform deck, float seconds)
    {
        StopRoutine(_move);
        canSelect = false;
        yield return Glide(deck.Position, Rotations.FromAngles(0, 0, 180), seconds);
        SceneObject.SetActive(false);
    }

    /// <summary>Returns to the player's hand.</summary>
    public void GoBack(float seconds)
    {
        StopRoutine(_move);
        _move = StartRoutine(Glide(_place.Position, Rotations.FromAngles(PlayerTilt, 0, 0), seconds));
    }
}
