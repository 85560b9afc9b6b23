/// <summary>
/// The row of beetles above the cauldron. The ingredients that they hold are the player's guess. The component's object is in the
/// cauldron's mouth.
/// </summary>
public class BeetleController : BehaviourBase
{
    /// <summary>
    /// The shrink applies only to beetles after the middle of the row, so the first throws are
    /// evenly spaced and the last ones follow each other faster.
    /// </summary>
    private const float PauseBetweenThrows = 0.1f, LaterPausesShrinkBy = 0.025f, MixSeconds = 0.5f;

    /// <summary>
    /// May be null: taps are then not held back by the level's state, and mixing leaves the buttons
    /// as they are.
    /// </summary>
    public CodeBreakerGame? game;

    /// <summary>The template of a beetle.</summary>
    public Beetle beetlePrefab;
    public Material? evenBeetleMaterial;
    public Material? oddBeetleMaterial;

    /// <summary>The middle of the row.</summary>
    public Transform beetleSpawnOrigin;

    /// <summary>Where the beetles wait for ingredients from the wheel.</summary>
    public Transform beetleCatchPos;
    public float beetleSpawnSpacing = 2;
    public TamselButton? mixButton;

    /// <summary>
    /// In row order from the lowest X, with each index equal to the beetle's CodeIndex. GetCode
    /// reads the guess in this order.
    /// </summary>
    private readonly List<Beetle> _beetles = [];
    /// <summary>
    /// The empty beetle that was sent to wait at beetleCatchPos, or null. It takes the next
    /// ingredient before any other.
    /// </summary>
    private Beetle? _selectedBeetle;
    /// <summary>
    /// Above zero while paused. Each message works out the new count from the old one, so
    /// overlapping pauses are possible.
    /// </summary>
    private int _pausedCount;
    /// <summary>
    /// True from the start of Mix to its end. It blocks taps and a second mix.
    /// </summary>
    private bool _isMixing;

    public IReadOnlyList<Beetle> Beetles => _beetles;

    protected override void OnCreate()
    {
        base.OnCreate();
        this.Listen<IngredientDropMessage>(message => Catch(message.Ingredient));
        this.Listen<BeetleSelectedMessage>(message => Select(message.Beetle));
        this.Listen<CodeBreakerGamePausedMessage>(message => _pausedCount = message.Count(_pausedCount));
        this.Listen<CodeBreakerLevelFinishedMessage>(static _ => StopSounds());
    }

    protected override void OnDestroy()
    {
        StopSounds();
        base.OnDestroy();
    }

    private static void StopSounds()
    {
        CodeBreakerAudio.StopBeetleWingsLP();
        CodeBreakerAudio.StopCauldronLP();
    }

    /// <summary>
    /// A count of zero or less leaves the present row untouched; any other count replaces it.
    /// </summary>
    public void Setup(int count, bool tutorial)
    {
        if (count <= 0)
            return;
        ClearBeetles();
        var origin = beetleSpawnOrigin.Position;
        var template = beetlePrefab.SceneObject;
        for (int i = 0; i < count; i++)
        {
            // Centres the row on the origin. With 4 beetles and a spacing of 2, the offsets are
            // -3, -1, 1 and 3. Dividing by 2f keeps the half step that an even count needs.
            var place = origin with { X = origin.X + beetleSpawnSpacing * (i - (count - 1) / 2f) };
            var beetle = template.Copy(place, Rotations.Look(-Vector3.UnitZ), template.Parent, active: true).Get<Beetle>()!;
            beetle.CodeIndex = i;
            beetle.canDiscard = !tutorial;
            beetle.SetMaterial(i % 2 == 1 ? oddBeetleMaterial : evenBeetleMaterial);
            _beetles.Add(beetle);
        }
        CodeBreakerAudio.PlayBeetleWingsLP();
        CodeBreakerAudio.PlayCauldronActive();
    }

    public void ClearBeetles()
    {
        // Mix walks through the list by index, so it must stop before the list is emptied. A
        // stopped routine can't reset the flag itself, hence the next line.
        StopAllRoutines();
        _isMixing = false;
        foreach (var beetle in _beetles)
            beetle.SceneObject.SafeDestroy();
        _beetles.Clear();
        _selectedBeetle = null;
    }

    protected override void OnUpdate()
    {
        if (_beetles.Count == 0)
            return;
        // One ingredient is enough to enable the button, even one that is still being caught.
        // Whether the guess is valid is checked only on the click.
        if (mixButton.Exists())
            mixButton.Interactable = _beetles.Exists(static beetle => beetle.Color != CodeColor.None);
        // The guess is made when the beetles begin to throw. Nobody may take an ingredient back after that. Before the level runs, a second
        // click on the button that has started it would choose a beetle.
        if (_pausedCount == 0 && !_isMixing && game.OrNull() is not { LevelRunning: false }
            && CodeBreakerGame.GetMouseButtonDown(0) && Camera.Main.OrNull() is { } camera
            && Physics.Cast(camera.ScreenToRay(Mouse.PressPlace(MouseButton.Left)), out var hit) && hit.Collider.GetInParents<Beetle>() is { } tapped)
            tapped.Tap();
    }

    public Code GetCode() => new(_beetles.Select(static beetle => beetle.Color));

    public bool CanHandleDrop => GetFirstAvailableBeetle().Exists();

    public Beetle? GetFirstAvailableBeetle() => _beetles.Find(static beetle => beetle.IsEmpty);

    private void Select(Beetle beetle)
    {
        // Tapping the waiting beetle again sends it home and clears the choice. Tapping another
        // one swaps the two.
        _selectedBeetle.OrNull()?.ReturnBeetleToSpawnPosition(0);
        _selectedBeetle = ReferenceEquals(beetle, _selectedBeetle) ? null : beetle;
        _selectedBeetle.OrNull()?.MoveTo(beetleCatchPos.Position, snap: false);
    }

    /// <summary>
    /// Without a selected beetle, the first empty one in the row catches. If there is none, nothing
    /// happens.
    /// </summary>
    private void Catch(CodeBreakerIngredient ingredient)
    {
        (_selectedBeetle.OrNull() ?? GetFirstAvailableBeetle()).OrNull()?.CatchIngredient(ingredient, beetleCatchPos.Position);
        _selectedBeetle = null;
    }

    [Callable]
    public void OnMixIngredients()
    {
        if (_pausedCount > 0)
            return;
        StartMixing(tutorial: false);
    }

    public void OnMixIngredientsTutorial() => StartMixing(tutorial: true);

    private void StartMixing(bool tutorial)
    {
        // Read before the throws, because a beetle that has thrown has no colour any more.
        var code = GetCode();
        if (code.IsCodeValid && !_isMixing)
            StartRoutine(Mix(code, tutorial));
        CodeBreakerAudio.PlayMixButton();
    }

    private IEnumerator Mix(Code code, bool tutorial)
    {
        _isMixing = true;
        if (game.Exists() && game.ui.Exists())
            game.ui.HideGameplayButtons();
        _selectedBeetle.OrNull()?.ReturnBeetleToSpawnPosition(0);
        _selectedBeetle = null;
        // An ingredient that is still inside the wheel would be thrown about there, and never leave it.
        while (_beetles.Exists(static beetle => beetle.IsCatching))
            yield return null;
        // Shared by all throws of this mix: each beetle ignores the colliders already in it and
        // then adds its own.
        var flying = new List<Collider>();
        int half = _beetles.Count / 2;
        for (int i = 0; i < _beetles.Count; i++)
        {
            _beetles[i].ThrowInto(Transform.Position, flying);
            // With 6 beetles, half is 3: indices 0 to 3 wait 0.1 seconds, index 4 waits 0.05 and
            // index 5 waits 0.025.
            yield return Wait.Seconds(i <= half ? PauseBetweenThrows : PauseBetweenThrows - LaterPausesShrinkBy * (i + 1 - half));
        }
        yield return Wait.Seconds(MixSeconds);
        // Cleared before the guess is sent, so that listeners find the row ready again.
        _isMixing = false;
        CodeBreakerAudio.PlayCauldronActive();
        if (!tutorial)
            CoreMessageManager.SendMessage(new TryCodeMessage(code));
    }
}
