/// <summary>One patch of sand in <see cref="Digging"/>. Each click takes away a little, until the contents show.</summary>
public class DiggingCellController : BehaviourBase
{
    private const int MAX_NUM_STATES = 5;

    /// <summary>The layer below which the contents begin to show.</summary>
    private const int PARTIAL_STATE = 3;

    private const float GrainSeconds = 0.45f;

    // The looks of the layers, from the uppermost to the ground, and their colours after each click.
    public List<Sprite> stateFiveSprites = [], stateFourSprites = [], stateThreeSprites = [], stateTwoSprites = [], stateOneSprites = [];
    public List<Color> stateFiveColors = [], stateFourColors = [], stateThreeColors = [], stateTwoColors = [], stateOneColors = [];

    // The clicks that clear each layer.
    public int stateFiveClicks = 1, stateFourClicks = 1, stateThreeClicks = 2, stateTwoClicks = 1;

    /// <summary>The number of layers, with the ground.</summary>
    public int startingState = 3;
    public int particlesPerClick = 5;

    /// <summary>How long the contents rise and fade when the player takes them, in seconds.</summary>
    public float emberCollectionTime = 0.15f, fadeTime = 0.15f, textFadeTime = 0.25f;

    [Authored] private Button _button;
    [Authored] private Picture _ground;
    [Authored] private Picture _contents;
    [Authored] private Label _infoText;

    /// <summary>A grain of sand. It is copied for each click.</summary>
    [Authored] private SceneObject _grain;

    private Digging _game = null!;
    private List<Sprite>[] _spriteLists = [];
    private List<Color>[] _colorLists = [];
    private int[] _clickCounts = [];
    private Sprite? _partialSprite, _exposedSprite, _openSprite;
    private int _state, _clicksLeft, _clicksOfLayer;
    private bool _isExposed, _isCollected, _isOpening;

    public bool IsRare { get; private set; }
    public bool IsUncommon { get; private set; }
    public bool IsDifficult { get; private set; }
    public bool IsOpenable { get; private set; }
    public bool IsOpen { get; private set; }
    public bool IsBomb { get; set; }
    public int EmberValue { get; private set; }
    public SceneObject ButtonObject => _button.SceneObject;

    /// <summary>True from the click that takes the contents until they are counted.</summary>
    public bool IsBeingTaken => _isOpening && !_isCollected;

    /// <summary>True once the player can see the whole contents.</summary>
    public bool IsExposed => _isExposed;

    public void SetGameController(Digging game) => _game = game;

    public void MakeDifficult()
    {
        IsDifficult = true;
        startingState = MAX_NUM_STATES;
    }

    public void SetContents(Sprite partial, Sprite exposed, bool isRare, bool isUncommon, int emberValue)
    {
        (_partialSprite, _exposedSprite) = (partial, exposed);
        (IsRare, IsUncommon, EmberValue) = (isRare, isUncommon, emberValue);
    }

    /// <param name="sprite">Shown when the player takes the contents. Null if they don't change.</param>
    public void MakeOpenable(Sprite? sprite) => (IsOpenable, IsOpen, _openSprite) = (true, false, sprite);

    protected override void OnStart()
    {
        _spriteLists = [stateFiveSprites, stateFourSprites, stateThreeSprites, stateTwoSprites, stateOneSprites];
        _colorLists = [stateFiveColors, stateFourColors, stateThreeColors, stateTwoColors, stateOneColors];
        _clickCounts = [stateFiveClicks, stateFourClicks, stateThreeClicks, stateTwoClicks, 0];
        ShowLayer(MAX_NUM_STATES - startingState);
    }

    private void ShowLayer(int state)
    {
        _state = state;
        _clicksLeft = _clicksOfLayer = _clickCounts[state];
        _ground.Sprite = GetRandomSprite(_spriteLists[state]);
        Tint(0);
    }

    private void Tint(int click)
    {
        if (click < _colorLists[_state].Count)
            _ground.Color = _colorLists[_state][click];
    }

    public static Sprite? GetRandomSprite(List<Sprite> sprites) => sprites.Count == 0 ? null : sprites[Rng.Range(0, sprites.Count)];

    [Callable]
    public void ButtonClicked()
    {
        if (_isCollected || _game.QuickGamesState != QuickGamesBase.EQuickGamesState.PLAYING)
            return;
        if (_isExposed && IsOpenable)
        {
            StartCollection();
            return;
        }
        _game.Dug();
        ScatterSand();
        if (_isExposed)
            return;
        if (--_clicksLeft > 0)
        {
            Tint(_clicksOfLayer - _clicksLeft);
            return;
        }
        ShowLayer(_state + 1);
        if (_state < PARTIAL_STATE)
            return;
        _isExposed = _state > PARTIAL_STATE;
        _contents.SceneObject.SetActive(true);
        _contents.Sprite = _isExposed ? _exposedSprite : _partialSprite;
        if (!_isExposed)
            return;
        _contents.Transform.PunchScale(new Vector3(0.15f), 0.3f);
        if (!IsOpenable)
            _game.Collect(this);
    }

    /// <summary>Takes the contents out. Further clicks meanwhile do nothing.</summary>
    public void StartCollection()
    {
        if (_isOpening)
            return;
        _isOpening = true;
        StartRoutine(OpenAndCollect());
    }

    /// <summary>Things with an open picture stay in their cell with it. Embers rise and fade.</summary>
    private IEnumerator OpenAndCollect()
    {
        if (_openSprite.Exists())
        {
            _contents.Sprite = _openSprite;
            _contents.Transform.PunchScale(new Vector3(0.3f), emberCollectionTime * 2);
            yield return Wait.Seconds(emberCollectionTime * 2);
            Collect();
            yield break;
        }
        var place = (Rect)_contents.Transform;
        place.TweenAnchoredPosition(place.AnchoredPosition + new Vector2(0, 75), emberCollectionTime).Eased(Ease.Linear);
        yield return Wait.Seconds(emberCollectionTime);
        _infoText.Text = $"x {EmberValue}";
        _infoText.SceneObject.SetActive(true);
        Collect();
        _contents.TweenAlpha(0, fadeTime).Eased(Ease.Linear);
        yield return Wait.Seconds(fadeTime);
        _infoText.TweenAlpha(0, textFadeTime).Eased(Ease.Linear);
    }

    private void Collect()
    {
        (_isCollected, IsOpen) = (true, true);
        _game.Collect(this);
    }

    /// <summary>Half of the grains fly high, the others stay near the ground.</summary>
    private void ScatterSand()
    {
        for (int i = 0; i < particlesPerClick * 2; i++)
        {
            var grain = _grain.Copy(_grain.Parent, active: true);
            float side = Rng.Range(-1f, 1f), height = i % 2 == 0 ? Rng.Range(50f, 110f) : Rng.Range(10f, 40f);
            grain.Transform.LocalScale *= Rng.Range(0.5f, 1.2f);
            Tweens.Run(0, 1, GrainSeconds, share =>
            {
                // A throw: it slows down on its way up and falls again.
                grain.Transform.LocalPosition = new Vector3(side * 85 * share, height * 4 * share * (1 - share) - 30 * share, 0);
            }, grain).OnComplete(grain.Destroy);
        }
    }
}
