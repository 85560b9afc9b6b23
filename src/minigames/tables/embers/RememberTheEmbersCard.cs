namespace World_Challenge.Parlor_Game.Remember_The_Embers;

/// <summary>A card with a picture or an ember on its front.</summary>
public class RememberTheEmbersCard : ManagedBehaviour, IPointerDown
{
    public enum EMatchObjectType { EMBER = 0, MATCH1 = 1, MATCH2 = 2, MATCH3 = 3 }

    private static readonly Quaternion _faceUp = Rotations.FromAngles(270, 180, 0), _faceDown = Rotations.FromAngles(90, 0, 0);

    /// <summary>On while the player may turn the card.</summary>
    public Collider meshCollider;
    public SpriteVisual frontRenderer;

    /// <summary>Whether the player has turned the card in this game.</summary>
    [Runtime] public bool cardFlipped;

    /// <summary>Decides where the card lies in this game.</summary>
    [Runtime] public float randomRank;
    [Runtime] public RememberTheEmbers game = null!;

    public EMatchObjectType MatchObjectType { get; set; }

    protected override void UAwake()
    {
        base.UAwake();
        meshCollider.Enabled = false;
    }

    public void OnPointerDown(PointerEvent pointer)
    {
        if (!meshCollider.Enabled)
            return;
        cardFlipped = true;
        meshCollider.Enabled = false;
        game.StartRoutine(ShowObject(true));
        game.FoundObject(MatchObjectType);
    }

    /// <summary>Lifts the card and turns it over. Cards that show their back can then be chosen.</summary>
    public IEnumerator ShowObject(bool inShowFront)
    {
        var down = Transform.LocalPosition;
        var up = down + new Vector3(0, game.flipHeight, 0);
        float half = game.flipTime / 2;
        game.StartRoutine(FlipObject(inShowFront));
        yield return ParlorGame.CountDown(game.flipTime, left =>
        {
            float share = left / game.flipTime;
            Transform.LocalPosition = left > half ? Maths.Slerp(up, down, share) : Maths.Slerp(down, up, share);
        });
        (Transform.LocalPosition, Transform.LocalRotation) = (down, inShowFront ? _faceUp : _faceDown);
        meshCollider.Enabled = !inShowFront && game.CanTurn;
    }

    /// <summary>Turns the card over where it is.</summary>
    public IEnumerator FlipObject(bool inShowFront)
    {
        float half = game.flipTime / 2;
        var (to, from) = inShowFront ? (_faceUp, _faceDown) : (_faceDown, _faceUp);
        yield return Wait.Seconds(half / 2);
        yield return ParlorGame.CountDown(half, left => Transform.LocalRotation = Rotations.Slerp(to, from, left / half));
        Transform.LocalRotation = to;
    }
}
