/// <summary>A piece of <see cref="MatchThree"/>. It glows while it is part of a line.</summary>
public class MatchThreeCellController : BehaviourBase, IPointerDown, IPointerUp
{
    public enum EKeyState { LOCKED = 0, LOCKED_NEXT_TARGET = 1, OPENED = 2, COLLECTING = 3, COLLECTED = 4 }

    private const float HintDegreesPerSecond = 30, GlimmerSeconds = 0.3f, CollectionSeconds = 0.3f;

    /// <summary>The pictures of the ordinary kinds, and those of the keys' pieces.</summary>
    public List<Sprite> standardSprites = [], specialSprites = [];

    /// <summary>The glow behind each of these pictures, while the piece is part of a line.</summary>
    public List<Sprite> selectedStandardSprites = [], selectedSpecialSprites = [];

    /// <summary>The picture of each key.</summary>
    public List<Sprite> selectedKeySprites = [];

    [Authored] private Picture _image;
    [Authored] private Picture _glow;
    [Authored] private SceneObject _glimmer;
    [Authored] private Picture _key;

    /// <summary>Turns behind the key that can be opened next.</summary>
    [Authored] private SceneObject _hint;

    private MatchThree _parentController = null!;
    private bool _wasMatched;

    /// <summary>The kind of the piece. The ordinary kinds come first.</summary>
    public int Type { get; private set; }
    public int KeyType { get; private set; } = -1;

    /// <summary>The number of the check that has last decided about <see cref="IsMatched"/>.</summary>
    public int Generation { get; private set; }
    public bool IsMatched { get; private set; }
    public bool IsUnlocked { get; private set; }
    public EKeyState KeyState { get; private set; }

    /// <summary>The column and row on the board.</summary>
    public int X { get; set; }
    public int Y { get; set; }

    public void SetUp(int type, int x, int y, MatchThree parent)
    {
        (X, Y, _parentController) = (x, y, parent);
        SceneObject.Name = $"Piece{y}{x}";
        SetType(type);
    }

    public void SetType(int value)
    {
        Type = value;
        KeyType = value >= standardSprites.Count ? value - standardSprites.Count : -1;
        _image.Sprite = KeyType < 0 ? standardSprites[value] : specialSprites[KeyType];
        _glow.Sprite = KeyType < 0 ? selectedStandardSprites[value] : selectedSpecialSprites[KeyType];
    }

    /// <summary>Lets this piece show the key of its kind.</summary>
    public void MakeKey() => _key.Sprite = selectedKeySprites[KeyType];

    public void MatchPreCheck() => _wasMatched = IsMatched;

    /// <summary>A piece that was marked earlier in the same check stays marked.</summary>
    public void SetMatch(bool status, int generation)
    {
        if (status || Generation != generation)
            (IsMatched, Generation) = (status, generation);
        _glow.SceneObject.SetActive(IsMatched);
    }

    /// <returns>Whether the piece has just become part of a line.</returns>
    public bool GlimmerIfChanged()
    {
        if (!IsMatched || _wasMatched)
            return false;
        var (light, size) = ((Rect)_glimmer.Transform, ((Rect)Transform).Area.Size);
        Tweens.Kill(light);
        light.AnchoredPosition = new Vector2(-size.X, size.Y);
        light.TweenAnchoredPosition(new Vector2(size.X, -size.Y), GlimmerSeconds).Eased(Ease.Linear);
        return true;
    }

    /// <param name="previousKeyState">Whether all easier keys are open.</param>
    /// <param name="state">Whether this key is open too.</param>
    public void UpdateKeyState(bool previousKeyState, bool state)
    {
        if (KeyState is EKeyState.COLLECTING or EKeyState.COLLECTED)
            return;
        KeyState = previousKeyState ? state ? EKeyState.OPENED : EKeyState.LOCKED_NEXT_TARGET : EKeyState.LOCKED;
        _key.SceneObject.SetActive(KeyState != EKeyState.LOCKED);
        _hint.SetActive(KeyState == EKeyState.LOCKED_NEXT_TARGET);
        if (KeyState == EKeyState.OPENED)
            _parentController.KeyOpened(this);
    }

    protected override void OnUpdate()
    {
        if (_hint.Active)
            _hint.Transform.LocalAngles += new Vector3(0, 0, HintDegreesPerSecond * Clock.DeltaTime);
    }

    /// <summary>Lets the key fly to its slot. Whatever happens to the line afterwards, the key stays there.</summary>
    public void CollectKey(SceneObject keySlot)
    {
        KeyState = EKeyState.COLLECTING;
        _key.SceneObject.SetParent(keySlot);
        _key.Transform.TweenLocalPosition(Vector3.Zero, CollectionSeconds).Eased(Ease.Linear).OnComplete(() =>
        {
            (KeyState, IsUnlocked) = (EKeyState.COLLECTED, true);
            _key.Transform.PunchScale(new Vector3(0.3f), 0.3f);
        });
    }

    public void OnPointerDown(PointerEvent pointer) => _parentController.CellClicked(this, pointer);
    public void OnPointerUp(PointerEvent pointer) => _parentController.CellReleased(pointer);
}
