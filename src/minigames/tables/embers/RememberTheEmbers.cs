using EMatchObjectType = World_Challenge.Parlor_Game.Remember_The_Embers.RememberTheEmbersCard.EMatchObjectType;

namespace World_Challenge.Parlor_Game.Remember_The_Embers;

/// <summary>
/// Cards that lie open for a moment. The player must first turn a picture, and then its twin. The wager is the time to look, in seconds.
/// </summary>
public class RememberTheEmbers : ParlorGame
{
    private const int Pairs = 3;

    public Transform deckLocator;

    /// <summary>The card on the deck. All others are copies of it.</summary>
    public RememberTheEmbersCard card;
    public Sprite matchImage1, matchImage2, matchImage3, emberImage;

    /// <summary>The number of columns and rows. There must be room for six pictures.</summary>
    public int gridSpotsX = 4, gridSpotsZ = 4;

    /// <summary>The gap between two cards.</summary>
    public float cardSpacing = 7.5f;
    public float dealDelay = 0.1f, dealSpeed = 0.25f;
    public float flipHeight = 1, flipTime = 0.5f;

    /// <summary>What the player reads while the cards lie open, before the first card and after it.</summary>
    [Authored, ChartDef("Localization")] private string _lookText = "", _firstText = "", _twinText = "";
    [Authored] private TamselAudioInfo _deal = new();
    [Authored] private TamselAudioInfo _turn = new();

    private readonly List<RememberTheEmbersCard> _cardsToMatch = [];
    private int _numberOfObjectsMatched;
    private EMatchObjectType _typeToMatch;

    /// <summary>The cards in the order of the last deal.</summary>
    public IReadOnlyList<RememberTheEmbersCard> Cards => _cardsToMatch;

    /// <summary>False once the game is decided.</summary>
    public bool CanTurn => gamesState != EGamesState.RESULTS;

    protected override void MStart()
    {
        var free = Enumerable.Range(0, gridSpotsX * gridSpotsZ).ToList();
        var types = new EMatchObjectType[free.Count];
        for (int i = 0; i < Pairs * 2; i++)
        {
            int at = Rng.Range(0, free.Count);
            types[free[at]] = (EMatchObjectType)(1 + i / 2);
            free.RemoveAt(at);
        }
        Sprite[] pictures = [emberImage, matchImage1, matchImage2, matchImage3];
        for (int i = 0; i < types.Length; i++)
        {
            var made = card.SceneObject.Copy(deckLocator.SceneObject, active: false).Get<RememberTheEmbersCard>()!;
            (made.game, made.MatchObjectType, made.frontRenderer.Sprite) = (this, types[i], pictures[(int)types[i]]);
            made.SceneObject.Name = $"{i} - {types[i]}";
            _cardsToMatch.Add(made);
        }
        gamesState = EGamesState.INITIALIZED;
        base.MStart();
    }

    public override void Intro()
    {
        base.Intro();
        _numberOfObjectsMatched = 0;
        hud.OrNull()?.Say(_lookText);
        StartRoutine(Intro_DealCards());
    }

    private IEnumerator Intro_DealCards()
    {
        foreach (var one in _cardsToMatch)
            one.randomRank = Rng.Value;
        _cardsToMatch.Sort(static (a, b) => a.randomRank.CompareTo(b.randomRank));
        var size = card.Transform.LocalScale;
        float stepX = size.X + cardSpacing, stepZ = size.Y + cardSpacing;
        int next = _cardsToMatch.Count - 1;
        for (int row = 0; row < gridSpotsZ; row++)
        {
            for (int column = 0; column < gridSpotsX; column++, next--)
            {
                var place = new Vector3((column - (gridSpotsX - 1) / 2f) * stepX, 0, ((gridSpotsZ - 1) / 2f - row) * stepZ);
                StartRoutine(Intro_DealCard(_cardsToMatch[next], place));
                yield return Wait.Seconds(dealDelay);
            }
        }
        card.SceneObject.SetActive(false);
        yield return Wait.Seconds(dealSpeed);
        yield return Intro_ShowAndHide();
    }

    private IEnumerator Intro_DealCard(RememberTheEmbersCard one, Vector3 inEndPos)
    {
        _deal.Play(SceneObject);
        one.SceneObject.SetParent(SceneObject, keepWorld: true);
        one.SceneObject.SetActive(true);
        yield return Fly(one.Transform, inEndPos);
    }

    private IEnumerator Fly(Transform place, Vector3 to)
    {
        var from = place.LocalPosition;
        yield return CountDown(dealSpeed, left =>
        {
            float share = left / dealSpeed;
            place.LocalPosition = Maths.Lerp(to, from, share) with { Y = flipHeight * MathF.Min(share, 1 - share) };
        });
        place.LocalPosition = to with { Y = 0 };
    }

    /// <summary>Turns all cards up for a moment.</summary>
    private IEnumerator Intro_ShowAndHide()
    {
        yield return TurnAll(true);
        yield return Wait.Seconds(flipTime + Wager);
        yield return TurnAll(false);
        yield return Wait.Seconds(flipTime);
        if (!CanTurn)
            yield break;
        gamesState = EGamesState.PLAYING;
        if (_numberOfObjectsMatched == 0)
            hud.OrNull()?.Say(_firstText);
    }

    private IEnumerator TurnAll(bool isUp)
    {
        _turn.Play(SceneObject);
        for (int i = _cardsToMatch.Count - 1; i >= 0; i--)
        {
            StartRoutine(_cardsToMatch[i].ShowObject(isUp));
            yield return null;
        }
    }

    /// <summary>Judges a card that the player has turned.</summary>
    public void FoundObject(EMatchObjectType inMatchObjectType)
    {
        _turn.Play(SceneObject);
        gamesResults = Judge(_numberOfObjectsMatched++, inMatchObjectType, _typeToMatch);
        if (gamesResults != EGamesResults.NONE)
        {
            GameResults();
            return;
        }
        if (_numberOfObjectsMatched > 1)
            return;
        _typeToMatch = inMatchObjectType;
        hud.OrNull()?.Say(_twinText);
    }

    /// <param name="turned">The number of cards that the player has turned before.</param>
    /// <param name="found">What the card shows.</param>
    /// <param name="wanted">What the first card has shown.</param>
    /// <returns>None if the game goes on.</returns>
    public static EGamesResults Judge(int turned, EMatchObjectType found, EMatchObjectType wanted) => (turned, found) switch
    {
        (0, EMatchObjectType.EMBER) => EGamesResults.LOSE,
        (0, _) or (_, EMatchObjectType.EMBER) => EGamesResults.NONE,
        _ => found == wanted ? EGamesResults.WIN : EGamesResults.LOSE,
    };

    protected override IEnumerator ShowResults()
    {
        foreach (var one in _cardsToMatch)
            one.meshCollider.Enabled = false;
        yield return Wait.Seconds(flipTime);
        StartRoutine(ReturnCards([.. _cardsToMatch.Where(static one => !one.cardFlipped)]));
        yield return base.ShowResults();
    }

    /// <summary>Brings cards back to the deck.</summary>
    private IEnumerator ReturnCards(List<RememberTheEmbersCard> cards)
    {
        for (int i = cards.Count - 1; i >= 0; i--)
        {
            StartRoutine(Results_ReturnCard(cards[i]));
            yield return Wait.Seconds(dealDelay);
        }
        yield return Wait.Seconds(dealSpeed);
    }

    private IEnumerator Results_ReturnCard(RememberTheEmbersCard one)
    {
        _deal.Play(SceneObject);
        one.SceneObject.SetParent(deckLocator.SceneObject, keepWorld: true);
        yield return Fly(one.Transform, Vector3.Zero);
        card.SceneObject.SetActive(true);
        one.SceneObject.SetActive(false);
    }

    public override void ResultsDone()
    {
        base.ResultsDone();
        Clear(CleanupResultsCards());
    }

    private IEnumerator CleanupResultsCards()
    {
        var turned = _cardsToMatch.Where(static one => one.cardFlipped).ToList();
        foreach (var one in turned)
            StartRoutine(one.FlipObject(false));
        yield return Wait.Seconds(flipTime);
        yield return ReturnCards(turned);
        turned.ForEach(static one => one.cardFlipped = false);
        // The other cards may still be on their way.
        while (_cardsToMatch.Exists(static one => one.SceneObject.ActiveSelf))
            yield return null;
    }
}
