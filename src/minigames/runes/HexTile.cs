/// <summary>A cell of a <see cref="HexGrid"/>, with the rune that lies in it.</summary>
public partial class HexTile : BehaviourBase
{
    /// <summary>Where each face lies in the picture of all faces, by the values of <see cref="RuneType"/>.</summary>
    private static readonly Vector2[] _faces =
    [
        new(0.75f, 0.5f), new(0.75f, 0.25f), new(0, 0.5f), new(0, 0.25f), new(0, 0), new(0, 0.5f), new(0, 0.25f), new(0, 0),
        new(0.75f, 0.5f), new(0.25f, 0), new(0.75f, 0.5f),
    ];

    [Runtime] public HexCoord pos;
    public RuneType runeType;
    public Visual? runeRenderer;
    public SpriteVisual? iconRenderer;

    /// <summary>In the order of <see cref="RuneType"/>.</summary>
    public List<Sprite?> icons = [];

    /// <summary>Shows the score of collected runes.</summary>
    public KxTextLabel? textRenderer;

    /// <summary>Marks a cell that the bomb in the player's hand would clear.</summary>
    public SceneObject? aoeHighlight;
    public PropertyTweenAnimator? aoeTween;

    /// <summary>Marks a cell where the piece in the player's hand fits.</summary>
    public SceneObject? placementHighlight;

    /// <summary>Marks a cell under the piece in the player's hand.</summary>
    public SceneObject? placementOutline;
    public PropertyTweenAnimator? placementTween;

    /// <summary>Bridges to the neighbours in the north-east, north and south-east. They show which runes are connected.</summary>
    public List<SceneObject> bridges = [];
    public Material? sharedRuneMaterial;

    private Material? _runeMaterial;
    private RuneType _prevRuneType;
    private Vector3 _originalScale = Vector3.One;
    private int _score = 1;

    public bool IsEmpty => runeType.IsEmpty();
    public bool IsStandardRune => runeType.IsStandardRune();
    public bool IsCyclone => runeType.IsCyclone();
    public bool IsPowerUp => runeType.IsPowerUp();

    /// <summary>What the rune counts. More than 1 if a cyclone has collected others here.</summary>
    public int Score
    {
        get => _score;
        set
        {
            _score = value;
            if (!textRenderer.Exists())
                return;
            textRenderer.Text = $"{value}";
            textRenderer.SceneObject.SetActive(value > 1);
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        if (iconRenderer.Exists())
            _originalScale = iconRenderer.Transform.LocalScale;
    }

    protected override void OnStart()
    {
        base.OnStart();
        SetTileType(runeType);
        if (aoeTween.Exists())
            aoeTween.PlayTweenForward();
        if (placementTween.Exists())
            placementTween.PlayTweenForward();
    }

    public void SetTileType(RuneType inRuneType)
    {
        _prevRuneType = runeType;
        runeType = inRuneType;
        if (inRuneType == RuneType.None)
            Score = 1;
        if (inRuneType != RuneType.None_Highlighted)
            SetPlacementHighlight(false);
        UpdateFaceMaterial();
    }

    public void RestorePreviousRuneType() => SetTileType(_prevRuneType);

    public void SetPlacementHighlight(bool inShow) => placementHighlight.OrNull()?.SetActive(inShow);
    public void SetPlacementOutline(bool inShow) => placementOutline.OrNull()?.SetActive(inShow);

    /// <summary>Collected runes are never marked, because bombs spare them.</summary>
    public void SetPowerupAOEHighlight(bool inShow) => aoeHighlight.OrNull()?.SetActive(inShow && RuneRules.IsExploding(Score));

    public void UpdateFaceMaterial()
    {
        if (!runeRenderer.Exists())
            return;
        if (!_runeMaterial.Exists())
        {
            runeRenderer.Material = sharedRuneMaterial;
            _runeMaterial = runeRenderer.OwnMaterial();
        }
        _runeMaterial.OrNull()?.SetOffset(Material.MainTexture, _faces[(int)runeType]);
        if (iconRenderer.Exists())
            iconRenderer.Sprite = icons.ElementAtOrDefault(EnumListAttribute.EnumValueToIndex(runeType));
    }
}
