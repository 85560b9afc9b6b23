/*
 * Runs a card game that one wrong card can end. The base class asks Deal for the special spots,
 * then has SetUp dress each card. During play, FoundObject takes the kind of each turned card: the
 * first sets the kind to look for, embers and the ingredient are only noted, and the next card of
 * a pair decides between win and loss. ShowResults then turns these notes into the reward and its
 * tier.
 */
using EMatchObjectType = QGE_RememberTheEmbersObject.EMatchObjectType;

/// <summary>
/// Three pairs lie between embers. The first card must belong to a pair. On the way to its twin, players collect embers. A card of another
/// pair loses everything.
/// </summary>
public class QGE_RememberTheEmbers : MemoryGame<QGE_RememberTheEmbersObject>
{
    private const int EmbersForSilver = 2, EmbersForGold = 5;

    public Sprite matchImage1 = null!;
    public Sprite matchImage2 = null!;
    public Sprite matchImage3 = null!;
    public Sprite ingredientImage = null!;

    [Authored] private Color _wrongColor = Color.Red;
    [Authored] private TamselAudioInfo? _emberSound;

    private EMatchObjectType _typeToMatch;
    /// <summary>
    /// _numberOfObjectsMatched counts the turned cards of every kind, not pairs.
    /// </summary>
    private int _numberOfObjectsMatched, _embersFound;
    private bool _foundIngredient;

    protected override Dictionary<int, int> Deal(Func<int> draw)
    {
        var dealt = new Dictionary<int, int>();
        foreach (var pair in new[] { EMatchObjectType.MATCH1, EMatchObjectType.MATCH2, EMatchObjectType.MATCH3 })
        {
            dealt[draw()] = (int)pair;
            dealt[draw()] = (int)pair;
        }
        // Drawn even if there is no ingredient; the spot is then left out and becomes an ordinary
        // card. The grid therefore needs at least seven spots.
        int ingredient = draw();
        if (GameReward.winIngredientDefId.Length > 0)
            dealt[ingredient] = (int)EMatchObjectType.INGREDIENT;
        return dealt;
    }

    protected override string SetUp(QGE_RememberTheEmbersObject card, int contents)
    {
        card.RememberTheEmbersGame = this;
        // An ordinary card comes as -1 and gets the kind with the value 0. Kinds without a picture
        // of their own below keep the one copied with the card.
        card.MatchObjectType = (EMatchObjectType)Math.Max(contents, 0);
        card.picture.Sprite = card.MatchObjectType switch
        {
            EMatchObjectType.MATCH1 => matchImage1,
            EMatchObjectType.MATCH2 => matchImage2,
            EMatchObjectType.MATCH3 => matchImage3,
            EMatchObjectType.INGREDIENT => ingredientImage,
            _ => card.picture.Sprite,
        };
        return $"{card.MatchObjectType}";
    }

    private void ShowEmbers() =>
        _quickGamesHUD!.SetScore(LocalizationChartData.GetString(LocalizationDefDefines.GAMES_EMBERS), $"{_embersFound}");

    /// <summary>Decides what a turned card means.</summary>
    public void FoundObject(EMatchObjectType inMatchObjectType)
    {
        if (QuickGamesState != EQuickGamesState.PLAYING)
            return;
        SoundTurn();
        // The count is compared before it goes up, so this is true for one card only.
        bool isFirst = _numberOfObjectsMatched++ == 0;
        bool isOfPair = inMatchObjectType is not (EMatchObjectType.EMBER or EMatchObjectType.INGREDIENT);
        // MATCH2, EMBER, MATCH2 wins with one ember. MATCH2, MATCH1 loses, and so does an EMBER or
        // INGREDIENT as the first card.
        if (isFirst && isOfPair)
            _typeToMatch = inMatchObjectType;
        else if (isFirst || isOfPair)
        {
            QuickGamesResults = !isFirst && inMatchObjectType == _typeToMatch ? EQuickGamesResults.WIN : EQuickGamesResults.LOSE;
            QuickGameResults();
        }
        else
        {
            _emberSound?.Play(SceneObject);
            if (inMatchObjectType == EMatchObjectType.EMBER)
                _embersFound++;
            else
                _foundIngredient = true;
        }
        ShowEmbers();
    }

    protected override IEnumerator ShowResults()
    {
        // Only LOSE counts as lost. With any other result, the embers found so far are kept.
        bool isLost = QuickGamesResults == EQuickGamesResults.LOSE;
        // Until the last card has turned, its face can't be seen.
        if (!IsClosed)
            yield return Wait.Seconds(Cards[0].hideTime);
        FadeRest(static card => !card.IsFaceUp);
        // After a loss, all open cards take the wrong colour, embers included.
        foreach (var card in Cards.Where(card => isLost && card.IsFaceUp))
            card.ImageFront.TweenColor(_wrongColor, resultsFadeTime).Eased(Ease.Linear);
        if (isLost || !_foundIngredient)
            GameReward.ClearRewards();
        // Set after ClearRewards, so that call can't undo it.
        GameReward.embers = isLost ? 0 : _embersFound;
        // Looks at the id after the rewards may have been cleared, so it counts what is left.
        Finds = GameReward.winIngredientDefId.Length > 0 ? 1 : 0;
        // Five embers or more give gold, 2 to 4 silver, 0 or 1 bronze.
        QuickGameRewardTier = _embersFound >= EmbersForGold ? EQuickGameRewardTier.GOLD
            : _embersFound >= EmbersForSilver ? EQuickGameRewardTier.SILVER : EQuickGameRewardTier.BRONZE;
        yield return ShowEnd();
        yield return base.ShowResults();
    }
}
