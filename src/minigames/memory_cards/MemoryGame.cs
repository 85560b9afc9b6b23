/// <summary>Base of the games with a grid of cards, which players see for a moment and then have to remember.</summary>
public abstract class MemoryGame<TCard> : QuickGamesBase where TCard : MemoryCard
{
    private const float Gap = 7.5f;

    /// <summary>The card that is copied for each place of the grid.</summary>
    public TCard findMatchObject = null!;
    public int gridSpotsX = 4, gridSpotsY = 4;

    /// <summary>How long the players see all faces, in seconds.</summary>
    public float timeForIntro = 1.5f;
    public float resultsFadeTime = 0.5f;

    [Authored] private TamselAudioInfo? _turnSound;

    protected List<TCard> Cards { get; } = [];

    protected override void MStart()
    {
        List<int> spots = [.. Enumerable.Range(0, gridSpotsX * gridSpotsY)];
        var contents = Deal(() =>
        {
            int at = Rng.Range(0, spots.Count), spot = spots[at];
            spots.RemoveAt(at);
            return spot;
        });
        for (int i = 0; i < gridSpotsX * gridSpotsY; i++)
        {
            var card = findMatchObject.SceneObject.Copy(findMatchObject.SceneObject.Parent, active: true).Get<TCard>()!;
            card.RandomRank = Rng.Range(0, float.MaxValue);
            card.SceneObject.Name = $"{i} - {SetUp(card, contents.GetValueOrDefault(i, -1))}";
            Cards.Add(card);
        }
        findMatchObject.SceneObject.Destroy();
        Cards.Sort(static (one, other) => one.RandomRank.CompareTo(other.RandomRank));
        var step = ((Rect)Cards[0].obj_buttonBack.Transform).Area.Size + new Vector2(Gap);
        var corner = new Vector2(1 - gridSpotsX, gridSpotsY - 1) * step / 2;
        for (int i = 0; i < Cards.Count; i++)
            Cards[i].Transform.LocalPosition = new Vector3(corner + new Vector2(i % gridSpotsX, -(i / gridSpotsX)) * step, 0);
        base.MStart();
    }

    /// <summary>Decides what lies where.</summary>
    /// <param name="draw">Gives a random spot that is still free.</param>
    /// <returns>The contents of the cards by their spots. What is missing is an ordinary card.</returns>
    protected abstract Dictionary<int, int> Deal(Func<int> draw);

    /// <param name="contents">As dealt. -1 for an ordinary card.</param>
    /// <returns>The name of the contents.</returns>
    protected abstract string SetUp(TCard card, int contents);

    protected override IEnumerator ShowIntro()
    {
        yield return _quickGamesHUD!.ShowStart();
        _turnSound?.Play(SceneObject);
        foreach (var card in Cards)
            card.ShowObject(true);
        yield return Wait.Seconds(timeForIntro);
        _turnSound?.Play(SceneObject);
        var steps = default(GameSteps);
        int order = Rng.Range(0, 10);
        foreach (var card in Ordered(order).Reverse())
        {
            card.ShowObject(false);
            while (order > 0 && !steps.Next())
            {
                yield return null;
                steps.AddFrame();
            }
        }
        if (QuickGamesState != EQuickGamesState.INTRO)
            yield break;
        // The last cards still turn back. Each can be pressed as soon as it lies there.
        Focus.Select(Cards[0].button.SceneObject);
        yield return base.ShowIntro();
    }

    /// <summary>The cards in the order in which they are turned back, last one first, so that a different wave runs over them each time.</summary>
    private IEnumerable<TCard> Ordered(int order) => order switch
    {
        2 => Cards.OrderByDescending(static card => card.RandomRank),
        3 => Cards.OrderBy(static card => card.SceneObject.Name, StringComparer.Ordinal),
        4 => Cards.OrderBy(static card => card.Transform.Position.X),
        5 => Cards.OrderByDescending(static card => card.Transform.Position.X),
        6 => Cards.OrderBy(static card => card.Transform.Position.Y),
        7 => Cards.OrderByDescending(static card => card.Transform.Position.Y),
        8 => Cards.OrderBy(static card => card.Transform.Position.X + card.Transform.Position.Y),
        9 => Cards.OrderByDescending(static card => card.Transform.Position.X + card.Transform.Position.Y),
        _ => Cards,
    };

    protected void SoundTurn() => _turnSound?.Play(SceneObject);

    /// <summary>Lets the cards disappear that nobody has turned.</summary>
    protected void FadeRest(Predicate<TCard> isRest)
    {
        foreach (var card in Cards)
        {
            card.CanBeTurned = false;
            if (isRest(card))
                (card.IsFaceUp ? card.ImageFront : card.ImageBack).TweenAlpha(0, resultsFadeTime).Eased(Ease.Linear);
        }
    }
}
