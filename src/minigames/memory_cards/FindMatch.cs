/// <summary>Players look for pairs of pictures. Each pair brings more embers than the one before.</summary>
public class FindMatch : MemoryGame<FindMatchObject>
{
    // The most wrong pairs for each tier.
    private const int GoldMistakes = 6, SilverMistakes = 14;

    public List<Sprite> matchImages = [];

    /// <summary>The ember that rises from a pair. It stands in the field and is copied.</summary>
    [Authored] private SceneObject _ember;
    public float emberRiseTime = 1, emberRiseHeight = 25;

    /// <summary>How long a wrong pair can be seen, in seconds.</summary>
    public float zonkTime = 0.25f;

    [Authored] private TamselAudioInfo? _pairSound;

    /// <summary>
    /// Empty between two tries. It holds the first card while its partner is sought, and both cards
    /// of a wrong pair until they turn back, so its count tells ShowResults which case it meets.
    /// </summary>
    private readonly List<FindMatchObject> _zonkCards = [];
    /// <summary>
    /// _indexToMatch is -1 while no card waits for a partner.
    /// </summary>
    private int _numberOfObjectsMatched, _indexToMatch = -1, _mistakes;

    public bool canClick { get; private set; }

    /// <summary>
    /// Neighbouring numbers share a pair: 4 and 5 both give picture 2. Each draw uses up a spot, so
    /// the grid needs at least two spots for each picture; eight pictures fill 4 x 4.
    /// </summary>
    protected override Dictionary<int, int> Deal(Func<int> draw) =>
        Enumerable.Range(0, matchImages.Count * 2).ToDictionary(_ => draw(), static i => i / 2);

    protected override string SetUp(FindMatchObject card, int contents)
    {
        card.FindMatchGame = this;
        card.matchObjectIndex = contents;
        if (contents >= 0)
            card.picture.Sprite = matchImages[contents];
        return $"{contents}";
    }

    protected override IEnumerator ShowIntro()
    {
        yield return base.ShowIntro();
        // Cards can already lie face down before the intro ends, so this second condition holds
        // clicks back until then.
        canClick = true;
        ShowProgress();
    }

    private void ShowProgress() => _quickGamesHUD!.SetScore(
        LocalizationChartData.GetString(LocalizationDefDefines.PAIRS_FOUND), $"{_numberOfObjectsMatched} / {Cards.Count / 2}");

    /// <summary>
    /// The card calls this after it has begun to turn. Its CanBeTurned is false by then, so the
    /// same card can't come in as its own partner.
    /// </summary>
    public void FoundObject(FindMatchObject inObject)
    {
        SoundTurn();
        if (_indexToMatch == -1)
        {
            _indexToMatch = inObject.matchObjectIndex;
            _zonkCards.Add(inObject);
            return;
        }
        bool isPair = _indexToMatch == inObject.matchObjectIndex;
        _indexToMatch = -1;
        if (!isPair)
        {
            // Blocks a third card until Zonk has turned these two back.
            canClick = false;
            _mistakes++;
            _zonkCards.Add(inObject);
            StartRoutine(Zonk());
            return;
        }
        // The first card stays open now. Left in the list, it would be turned back with the next
        // wrong pair.
        _zonkCards.Clear();
        // Raised before it is added: three pairs bring 1 + 2 + 3 = 6 embers.
        GameReward.embers += ++_numberOfObjectsMatched;
        _pairSound?.Play(SceneObject);
        LetEmberRise(inObject);
        ShowProgress();
        if (_numberOfObjectsMatched < Cards.Count / 2)
            return;
        QuickGamesResults = EQuickGamesResults.WIN;
        QuickGameResults();
    }

    private void LetEmberRise(FindMatchObject card)
    {
        var ember = _ember.Copy(_ember.Parent, active: true);
        ember.Transform.Position = card.Transform.Position;
        var label = ember.GetInChildren<Label>()!;
        label.Text = $"x {_numberOfObjectsMatched}";
        var place = ember.Transform.LocalPosition;
        ember.Transform.TweenLocalPosition(place + new Vector3(0, emberRiseHeight, 0), emberRiseTime).Eased(Ease.Linear);
        ember.Get<AlphaGroup>()!.TweenAlpha(0, emberRiseTime / 2).Eased(Ease.Linear).After(emberRiseTime / 2).OnComplete(ember.Destroy);
    }

    /// <summary>Shows that two cards don't belong together, and turns them back.</summary>
    private IEnumerator Zonk()
    {
        // Lets the second card finish its turn, so that its face is seen before it changes colour.
        yield return Wait.Seconds(_zonkCards[^1].hideTime);
        foreach (var card in _zonkCards)
            card.ImageFront.TweenColor(card.wrongColor, zonkTime / 2).Eased(Ease.Linear);
        yield return Wait.Seconds(zonkTime);
        // The game can end during the waits. Then the cards stay open and clicks stay blocked.
        if (QuickGamesState != EQuickGamesState.PLAYING)
            yield break;
        // The end of this turn also sets the face back to white. Clicks are allowed at once, but
        // these two refuse them until they lie face down.
        foreach (var card in _zonkCards)
            card.ShowObject(false);
        _zonkCards.Clear();
        canClick = true;
    }

    protected override IEnumerator ShowResults()
    {
        canClick = false;
        if (!IsClosed)
            yield return Wait.Seconds(Cards[0].hideTime);
        // A single open card without a partner fades too. A wrong pair makes the count 2, so it
        // stays visible.
        FadeRest(card => !card.IsFaceUp || _zonkCards.Count == 1 && _zonkCards[0] == card);
        GameReward.ClearRewards();
        // Up to 6 mistakes give gold, 7 to 14 silver, more give bronze.
        QuickGameRewardTier = _mistakes <= GoldMistakes ? EQuickGameRewardTier.GOLD
            : _mistakes <= SilverMistakes ? EQuickGameRewardTier.SILVER : EQuickGameRewardTier.BRONZE;
        yield return ShowEnd();
        yield return base.ShowResults();
    }
}
