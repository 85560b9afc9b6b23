/// <summary>
/// Things lie hidden in the dark. The player drags a lantern about, and taps what its light shows. One of the things is a treasure.
/// The game is lost when the lantern has burnt out.
/// </summary>
public class FindTheTreasure : QuickGamesBase
{
    private const string Treasure = "rare";

    [Authored] private FindTheTreasure_dragTarget _dragTarget;

    /// <summary>The template of a hidden thing. Copies are placed beside it. Its first child is its own light.</summary>
    [Authored] private Transform _aObject;

    /// <summary>The parents of the places for the treasure and for the other things, in the coordinates of the back layer.</summary>
    [Authored] private SceneObject _spawnLocations_rare, _spawnLocations_nonRare;
    [Authored] private Sprite _treasureSprite;

    /// <summary>The other things look like these, in turn.</summary>
    [Authored] private List<Sprite> _thingSprites = [];
    [Authored] private TamselAudioInfo? _findSound, _treasureSound;
    public int minNonRareObjects = 2, maxNonRareOnjects = 4;

    /// <summary>How large the light of a thing becomes when it is found.</summary>
    public float spotScale = 1;

    /// <summary>Things begin to show at the larger distance, and can be found at the smaller one.</summary>
    public float discoverDistanceMin = 50, discoverDistanceMax = 150;
    public float revealTime = 0.5f;

    /// <summary>The name of the score.</summary>
    public LocalizedText foundText;

    private readonly List<Transform> _allObjects = [];
    private Color _hiddenColor;
    private int _count;

    /// <summary>What is still hidden.</summary>
    public IReadOnlyList<Transform> AllObjects => _allObjects;
    public FindTheTreasure_dragTarget DragTarget => _dragTarget;
    public bool rareFound { get; private set; }
    public int nonRaresFound { get; private set; }

    protected override void MStart()
    {
        base.MStart();
        // Things that nobody has found yet are grey.
        _hiddenColor = Color.White * _aObject.Get<Picture>()!.Color.R;
        Hide(Treasure, _spawnLocations_rare.Children.ToList(), _treasureSprite);
        var places = _spawnLocations_nonRare.Children.ToList();
        maxNonRareOnjects = Math.Min(maxNonRareOnjects, places.Count);
        int first = Rng.Range(0, _thingSprites.Count);
        for (int i = Rng.Range(minNonRareObjects, maxNonRareOnjects + 1) - 1; i >= 0; i--)
            Hide($"{i}", places, _thingSprites[(first + i) % _thingSprites.Count]);
        _aObject.SceneObject.SetActive(false);
        _count = _allObjects.Count;
        ShowScore();
    }

    /// <summary>Hides a thing at one of the places, and removes that place from the list.</summary>
    private void Hide(string name, List<SceneObject> places, Sprite sprite)
    {
        int place = Rng.Range(0, places.Count);
        var thing = _aObject.SceneObject.Copy(_aObject.SceneObject.Parent, active: true);
        (thing.Name, thing.Transform.LocalPosition) = (name, places[place].Transform.LocalPosition);
        var picture = thing.Get<Picture>()!;
        (picture.Sprite, picture.Color) = (sprite, _hiddenColor.WithAlpha(0));
        places.RemoveAt(place);
        _allObjects.Add(thing.Transform);
    }

    protected override IEnumerator ShowIntro()
    {
        yield return _quickGamesHUD!.ShowStart();
        yield return base.ShowIntro();
    }

    private void ShowScore() => _quickGamesHUD!.SetScore(foundText.ToString(), $"{_count - _allObjects.Count} / {_count}");

    protected override void QuickGameUpdate()
    {
        base.QuickGameUpdate();
        _currentTimeToComplete -= GameSteps.Seconds;
        _dragTarget.DragTargetUpdate(PointerOn((Rect)_dragTarget.SceneObject.Parent!.Transform), _currentTimeToComplete / timeToComplete);
        Search();
        if (_allObjects.Count > 0 && _currentTimeToComplete > 0)
            return;
        QuickGamesResults = _allObjects.Count == 0 ? EQuickGamesResults.WIN : EQuickGamesResults.LOSE;
        QuickGameResults();
    }

    /// <summary>
    /// Lets things show in the light. A tap anywhere finds one of those that are near enough, a tap on a thing also finds it when it
    /// can be seen half.
    /// </summary>
    private void Search()
    {
        for (int i = _allObjects.Count - 1; i >= 0; i--)
        {
            var thing = _allObjects[i];
            float distance = DistanceTo(thing);
            float hidden = (distance - discoverDistanceMin) / (discoverDistanceMax - discoverDistanceMin);
            thing.Get<Picture>()!.Color = _hiddenColor.WithAlpha(1 - Maths.Clamp01(hidden));
            if (!WasTapped || distance > discoverDistanceMin && (hidden > 0.5f || !IsUnderPointer((Rect)thing)))
                continue;
            _allObjects.RemoveAt(i);
            bool isTreasure = thing.SceneObject.Name == Treasure;
            rareFound |= isTreasure;
            nonRaresFound += isTreasure ? 0 : 1;
            (isTreasure ? _treasureSound : _findSound)?.Play(SceneObject);
            StartRoutine(FoundObject(thing));
            ShowScore();
            return;
        }
    }

    private bool IsUnderPointer(Rect thing) => thing.Area.Contains(PointerOn(thing));

    /// <summary>How far the lantern is from a thing, in units of the canvas.</summary>
    public float DistanceTo(Transform thing)
    {
        var way = _dragTarget.SceneObject.Parent!.Transform.ToLocal(thing.Position) - _dragTarget.Transform.LocalPosition;
        return new Vector2(way.X, way.Y).Length();
    }

    /// <summary>From now on the thing has a light of its own.</summary>
    private IEnumerator FoundObject(Transform thing)
    {
        thing.Get<Picture>()!.TweenColor(Color.White, revealTime).Eased(Ease.Linear);
        var light = thing.SceneObject[0];
        light.SetActive(true);
        thing.PunchScale(new Vector3(0.4f), revealTime);
        for (float left = revealTime; left > 0; left -= Clock.DeltaTime)
        {
            light.Transform.LocalScale = new Vector3(spotScale * (1 - left / revealTime));
            yield return null;
        }
        light.Transform.LocalScale = new Vector3(spotScale);
    }

    protected override IEnumerator ShowResults()
    {
        Keep(nonRaresFound, rareFound);
        float left = _currentTimeToComplete / timeToComplete;
        QuickGameRewardTier = left > 0.5f ? EQuickGameRewardTier.GOLD : left > 0.25f ? EQuickGameRewardTier.SILVER : EQuickGameRewardTier.BRONZE;
        yield return ShowEnd();
        yield return base.ShowResults();
    }
}
