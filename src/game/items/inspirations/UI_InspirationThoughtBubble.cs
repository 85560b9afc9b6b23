/// <summary>A bubble with places for sketches that turn around its middle. The solved riddle appears in the middle.</summary>
public class UI_InspirationThoughtBubble : BehaviourBase
{
    /// <summary>
    /// An empty place waits transparent at 1.25 times its size, so a new sketch shrinks to its
    /// normal size while it fades in, and a removed one grows again while it fades out.
    /// </summary>
    private const float FadeSeconds = 0.25f, EmptyScale = 1.25f;
    private const float GatherSeconds = 0.5f, SuccessSeconds = 1.75f;
    private const float TurnDegrees = 45;

    /// <summary>The distance of the sketches from the middle.</summary>
    private const float Radius = 160;

    /// <summary>In degrees per second.</summary>
    [Authored] private float _rotationSpeed = 10;
    [Authored] private Transform _rotationPivot;
    /// <summary>
    /// Paired with the icons by index: the group at an index must belong to the icon at the same
    /// index. There must be at least as many groups as icons, or OnCreate fails.
    /// </summary>
    [Authored] private List<AlphaGroup> _inspirationGroups = [];
    [Authored] private List<TexturePicture> _inspirationIcons = [];
    [Authored] private TexturePicture _enigmaIcon;
    [Authored] private SceneObject _sucessFX;
    [Authored] private SceneObject _failureFX;
    [Authored] private UI_Window_Inspirations _window;

    /// <summary>
    /// Keeps the order of the authored lists, because clicks name a place by its index.
    /// </summary>
    private readonly List<ThoughtBubbleItem> _thoughtBubbleItems = [];
    private EnigmaDefComponent? _enigma;
    /// <summary>
    /// The latest gathering animation. While it is active it owns the rotation of the pivot.
    /// </summary>
    private Sequence? _combination;

    /// <summary>A place for a sketch.</summary>
    private sealed class ThoughtBubbleItem
    {
        public ThoughtBubbleItem(TexturePicture icon, AlphaGroup group)
        {
            (IconImage, Group) = (icon, group);
            group.Alpha = 0;
            group.Transform.LocalScale = new Vector3(EmptyScale);
        }

        public TexturePicture IconImage { get; }
        public AlphaGroup Group { get; }
        public InspirationItemComponent? Inspiration { get; private set; }

        /// <summary>
        /// Setting Inspiration is what marks the place as taken, since free places are found by
        /// looking for null.
        /// </summary>
        public void AddInspiration(InspirationItemComponent inInspiration)
        {
            Inspiration = inInspiration;
            Group.BlocksPointer = true;
            IconManager.instance.OrFail().AssignIconToRawImage(inInspiration.item, null, null, IconImage, Icon3DTextureSize.Medium,
                Icon3DAnimationType.Updating);
            Fade(1, 1);
        }

        public void RemoveInspiration()
        {
            // The place counts as free at once, while the old sketch is still fading out.
            Inspiration = null;
            Group.BlocksPointer = false;
            Fade(0, EmptyScale);
            IconManager.instance.OrNull()?.ReleaseIconFromRawImage(IconImage);
        }

        private void Fade(float alpha, float scale)
        {
            // Ends a fade that is still running, so that a quick add and remove doesn't leave two
            // tweens pulling the alpha in opposite directions.
            Tweens.Kill(Group);
            Group.TweenAlpha(alpha, FadeSeconds);
            Group.Transform.TweenScale(scale, FadeSeconds);
        }
    }

    protected override void OnCreate()
    {
        for (int i = 0; i < _inspirationIcons.Count; i++)
            _thoughtBubbleItems.Add(new ThoughtBubbleItem(_inspirationIcons[i], _inspirationGroups[i]));
        // Matches the initial null in _enigma. SetEnigma(null) returns early in that state and
        // wouldn't shrink the icon.
        _enigmaIcon.Transform.LocalScale = Vector3.Zero;
    }

    protected override void OnUpdate()
    {
        // The pivot is left alone during a combination, whose own tweens would otherwise compete
        // with this turning. At the default speed of 10, a full turn takes 36 seconds.
        if (_combination is not { IsActive: true })
            _rotationPivot.LocalAngles += new Vector3(0, 0, _rotationSpeed * Clock.DeltaTime);
        // The sketches stay upright while they go round.
        foreach (var place in _thoughtBubbleItems)
            place.IconImage.Transform.Rotation = Transform.Rotation;
    }

    public bool InspirationAlreadyAdded(InspirationItemComponent inInspiration) => Find(inInspiration) is not null;

    /// <summary>
    /// With null this finds the first place without a sketch, so one search serves both for a given
    /// sketch and for a free place.
    /// </summary>
    private ThoughtBubbleItem? Find(InspirationItemComponent? inspiration) => _thoughtBubbleItems.Find(place => place.Inspiration == inspiration);

    public void AddInspiration(InspirationItemComponent inInspiration)
    {
        if (InspirationAlreadyAdded(inInspiration))
            Dbg.LogError("Trying to add inspiration that has already been added");
        else if (Find(null) is { } free)
            free.AddInspiration(inInspiration);
        else
            Dbg.LogError("Can't add inspiration because thought bubble is full!");
    }

    /// <summary>
    /// Does nothing for a sketch that isn't in the bubble. The other sketches keep their places,
    /// and the gap is the first candidate for a later sketch if no earlier place is free.
    /// </summary>
    public void RemoveInspiration(InspirationItemComponent inInspiration) => Find(inInspiration)?.RemoveInspiration();

    /// <summary>Shows a riddle in the middle, or nothing. Called after each change, so the scribble of the last wrong try goes.</summary>
    public void SetEnigma(EnigmaDefComponent? inEnigma)
    {
        // Must stay before the early return: after a wrong try the riddle is often null both
        // before and after the change, and the effect still has to go.
        _failureFX.SetActive(false);
        if (_enigma == inEnigma)
            return;
        _enigma = inEnigma;
        Tweens.Kill(_enigmaIcon.Transform);
        _enigmaIcon.Transform.TweenScale(inEnigma is null ? 0 : 1, FadeSeconds);
        if (inEnigma is null)
            IconManager.instance.OrNull()?.ReleaseIconFromRawImage(_enigmaIcon);
        else
        {
            IconManager.instance.OrFail().AssignIconToRawImage(null, inEnigma.def, null, _enigmaIcon, Icon3DTextureSize.Medium,
                Icon3DAnimationType.Updating);
        }
    }

    /// <summary>Draws the sketches together in the middle, and lets them go again.</summary>
    /// <returns>How many seconds this takes.</returns>
    public float DoCombination(bool inSuccess)
    {
        // Switched off first, so that a second failure in a row switches the effect on anew.
        _failureFX.SetActive(false);
        (inSuccess ? _sucessFX : _failureFX).SetActive(true);
        _combination = Tweens.Sequence(this);
        foreach (var group in _inspirationGroups)
        {
            // Everything inserted at 0 starts together: the groups reach the middle after 0.25
            // seconds and have shrunk to nothing after 0.5.
            _combination.Insert(0, group.Transform.TweenLocalY(0, FadeSeconds).Eased(Ease.InBack));
            _combination.Insert(0, group.Transform.TweenScale(0, GatherSeconds));
        }
        // Relative, so it turns 45 degrees onwards from wherever the slow rotation has got to. The
        // later tween goes to the fixed angle zero, from which OnUpdate carries on.
        _combination.Insert(0, _rotationPivot.TweenLocalRotation(new Vector3(0, 0, TurnDegrees), FadeSeconds).Relative());
        // The sketches return after 0.5 seconds on failure, but after 0.5 + 1.75 = 2.25 on
        // success, which leaves time for the effect.
        float back = GatherSeconds + (inSuccess ? SuccessSeconds : 0);
        foreach (var group in _inspirationGroups)
        {
            _combination.Insert(back, group.Transform.TweenLocalY(Radius, FadeSeconds).Eased(Ease.OutBack));
            _combination.Insert(back, group.Transform.TweenScale(1, FadeSeconds));
        }
        _combination.Insert(back, _rotationPivot.TweenLocalRotation(Vector3.Zero, FadeSeconds));
        // Only the success effect ends here. The failure effect stays until the next SetEnigma or
        // DoCombination.
        _combination.OnComplete(() => _sucessFX.SetActive(false));
        return _combination.Duration;
    }

    [Callable]
    public void BtnClicked_ThoughtBubbleItem(int inIndex)
    {
        // An index out of range or an empty place is ignored. The request goes through the window,
        // which keeps the list of chosen sketches and refuses changes during a combination.
        if (_thoughtBubbleItems.ElementAtOrDefault(inIndex)?.Inspiration is { } inspiration)
            _window.RemoveInspiration(inspiration);
    }
}
