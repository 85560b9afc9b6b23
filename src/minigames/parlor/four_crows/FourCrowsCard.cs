/// <summary>A card of Ziro Vodor. Those of the dealer get their value only when they are turned over.</summary>
public class FourCrowsCard : ParlorPiece, IPointerDown, IPointerUp
{
    public enum ECardType { Positive2 = 0, Positive1 = 1, Negative1 = 2, Negative2 = 3, Skip = 4 }

    private const float PlayerTilt = -32, DealerTilt = -62;

    [Authored] private KxTextLabel _value;

    /// <summary>One picture for each type.</summary>
    [Authored] private SceneObject[] _cardFaces = [];

    /// <summary>Surrounds the card while the pointer is over it and the player can play it.</summary>
    [Authored] private SceneObject _light;

    [Runtime] public bool canSelect;

    private FourCrowsGame _game = null!;
    private Transform _place = null!;
    private Pose _takenFrom;
    private float _heldSeconds;

    public int cardValue { get; private set; }

    public void InitCard(FourCrowsGame game, ECardType? type)
    {
        (_game, canSelect) = (game, false);
        SetCardFace(type);
    }

    protected override void OnUpdate() => _light.SetActive(_game.Hand.Contains(this) && Pointers.IsOver(SceneObject));

    private void SetCardFace(ECardType? type)
    {
        for (int i = 0; i < _cardFaces.Length; i++)
            _cardFaces[i].SetActive(i == (int?)type);
        cardValue = type is null ? 0 : FourCrowsRules.ValueOf((int)type);
        _value.Text = type is null ? "" : cardValue > 0 ? $"+{cardValue}" : $"{cardValue}".Replace('-', '−');
    }

    /// <summary>Brings the card from the deck to a hand.</summary>
    public void Deal(Transform place, bool isPlayers, float seconds)
    {
        _place = place;
        var turned = isPlayers ? Rotations.FromAngles(PlayerTilt, 0, 0) : Rotations.FromAngles(DealerTilt, 0, 180);
        Move(Steps());

        IEnumerator Steps()
        {
            yield return Glide(place.Position, turned, seconds);
            canSelect = isPlayers;
        }
    }

    /// <summary>Lays the card on the table.</summary>
    public Routine Play(Transform place, bool faceUp, float seconds)
    {
        canSelect = false;
        return Move(Glide(place.Position, Rotations.FromAngles(0, 0, faceUp ? 0 : 180), seconds));
    }

    /// <summary>Turns the dealer's card over, and shows what it is.</summary>
    public IEnumerator DealerFlip(ECardType type, float riseHeight, float seconds)
    {
        SetCardFace(type);
        return TurnOver(riseHeight, seconds);
    }

    /// <summary>The player takes the card out of the hand.</summary>
    public void Take()
    {
        StopMove();
        (_takenFrom, _heldSeconds) = (Transform.Pose, 0);
    }

    /// <summary>Brings a card that the player holds under the pointer, and keeps it there.</summary>
    /// <param name="to">The place under the pointer.</param>
    /// <param name="moveSeconds">How long the card takes to get there.</param>
    /// <param name="turnSeconds">How long it takes to lie flat.</param>
    public void Follow(Vector3 to, float moveSeconds, float turnSeconds)
    {
        _heldSeconds += Clock.DeltaTime;
        Transform.Position = Maths.Lerp(_takenFrom.Position, to, _heldSeconds / moveSeconds);
        Transform.Rotation = Rotations.Slerp(_takenFrom.Rotation, Quaternion.Identity, _heldSeconds / turnSeconds);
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
    public void Return(Transform deck, float seconds)
    {
        canSelect = false;
        Move(Steps());

        IEnumerator Steps()
        {
            yield return Glide(deck.Position, Rotations.FromAngles(0, 0, 180), seconds);
            SceneObject.SetActive(false);
        }
    }

    /// <summary>Returns to the player's hand.</summary>
    public void GoBack(float seconds) => Move(Glide(_place.Position, Rotations.FromAngles(PlayerTilt, 0, 0), seconds));
}
