/// <summary>
/// The compartment of the wheel for one colour. It keeps a small pile of ingredients, and holds one of them at the rim, ready to be
/// dropped.
/// </summary>
public class CodeColorSpawner : BehaviourBase
{
    private const float LongestStart = 0.2f, PinSeconds = 0.25f, DropSeconds = 0.25f;
    private const float HatchAngle = 50, HatchOpens = 0.25f, HatchCloses = 0.2f, HatchDelay = 0.5f;

    /// <summary>The size of the pile.</summary>
    public int totalActiveIngredients = 5;
    public Transform spawnPoint;

    /// <summary>Where the ready ingredient is held.</summary>
    public Transform dropPoint;
    public SceneObject? hatch;
    public CodeBreakerIngredient? ingredientPrefab;

    /// <summary>Seconds between two new ingredients.</summary>
    public float interval = 0.33f;
    public KxTextLabel? spawnCountText;

    [Runtime] public CodeBreakerIngredient? readyIngredient;
    [Runtime] public FixedJoint? readyIngredientPin;

    private readonly List<CodeBreakerIngredient> _ingredients = [];
    private RigidBody _wheelBody = null!;
    private float _halfAngle;
    private Vector3 _startingHatchRotation;
    private int _shownCount = -1;

    /// <summary>How many ingredients of the colour the player still has, with those in the pile.</summary>
    public int IngredientsLeft { get; private set; }

    protected override void OnEnable()
    {
        base.OnEnable();
        _ingredients.Clear();
        IngredientsLeft = 0;
        StartRoutine(Register());
    }

    private IEnumerator Register()
    {
        while (!Core.Loaded)
            yield return null;
        yield return null;
        CoreMessageManager.SendMessage(new CodeColorSpawnerActiveMessage(this));
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (hatch.Exists())
            _startingHatchRotation = hatch.Transform.LocalAngles;
    }

    protected override void OnDisable()
    {
        StopAllRoutines();
        foreach (var ingredient in _ingredients)
        {
            if (ingredient.Exists())
                ingredient.SceneObject.Destroy();
        }
        _ingredients.Clear();
        (readyIngredient, readyIngredientPin) = (null, null);
        CoreMessageManager.SendMessage(new CodeColorSpawnerDeactiveMessage(this));
        base.OnDisable();
    }

    /// <param name="angle">The angle between the walls of the compartment.</param>
    public void Setup(RigidBody wheel, int count, float angle)
    {
        (_wheelBody, IngredientsLeft, _halfAngle) = (wheel, count, angle / 2);
        StartRoutine(FillPile());
    }

    private IEnumerator FillPile()
    {
        yield return Wait.Seconds(Rng.Range(0, LongestStart));
        while (Spawn().Exists())
            yield return Wait.Seconds(interval);
        ReadyNextIngredient();
    }

    protected override void OnUpdate()
    {
        // An ingredient that has left the wheel through its wall is replaced.
        if (_ingredients.RemoveAll(static ingredient => !ingredient.Exists()) > 0)
        {
            Spawn();
            ReadyNextIngredient();
        }
        KeepInside();
        if (!spawnCountText.Exists())
            return;
        if (_shownCount != IngredientsLeft)
        {
            _shownCount = IngredientsLeft;
            spawnCountText.Text = $"{IngredientsLeft}";
        }
        spawnCountText.Transform.Rotation = Quaternion.Identity;
    }

    /// <summary>Brings back ingredients that the others have pushed through a wall.</summary>
    private void KeepInside()
    {
        foreach (var ingredient in _ingredients)
        {
            if (ReferenceEquals(ingredient, readyIngredient)
                || Maths.Angle(ingredient.Transform.Position - Transform.Position, Transform.Up) <= _halfAngle)
                continue;
            ingredient.Transform.Position = spawnPoint.Position;
            ingredient.RigidBody.OrNull()?.Halt();
        }
    }

    /// <summary>Adds an ingredient to the pile, unless it is complete or nothing is left for it.</summary>
    public CodeBreakerIngredient? Spawn()
    {
        if (!ingredientPrefab.Exists() || _ingredients.Count >= Math.Min(totalActiveIngredients, IngredientsLeft))
            return null;
        var template = ingredientPrefab.SceneObject;
        var ingredient = template.Copy(spawnPoint.Position, Rotations.FromAngles(0, 0, Rng.Range(0f, 360)), template.Parent, active: true)
            .Get<CodeBreakerIngredient>()!;
        _ingredients.Add(ingredient);
        ingredient.Push(new Vector3(Rng.Range(-5f, 5), 0, Rng.Range(-1f, 1)));
        return ingredient;
    }

    /// <summary>Pulls the nearest ingredient to the rim, and holds it there while the wheel turns.</summary>
    public void ReadyNextIngredient()
    {
        if (readyIngredient.Exists() || GetNearestToPoint(dropPoint.Position).OrNull() is not { } next)
            return;
        readyIngredient = next;
        next.SetPhysics(kinematic: false, colliderEnabled: true);
        readyIngredientPin = next.SceneObject.Add<FixedJoint>(pin =>
        {
            pin.Other = _wheelBody;
            pin.OtherAnchor = _wheelBody.Transform.ToLocal(next.Transform.Position);
        });
        Tweens.To(readyIngredientPin, static pin => pin.OtherAnchor, static (pin, anchor) => pin.OtherAnchor = anchor,
            _wheelBody.Transform.ToLocal(dropPoint.Position), PinSeconds).Eased(Ease.OutSine).On(TweenTime.Fixed);
        CoreMessageManager.SendMessage(new SpawnerReadyMessage(this, next));
    }

    public CodeBreakerIngredient? GetNearestToPoint(Vector3 point) =>
        _ingredients.Where(static ingredient => ingredient.Exists())
            .MinBy(ingredient => Vector3.DistanceSquared(ingredient.Transform.Position, point));

    public bool RemoveIngredientFromSpawner(CodeBreakerIngredient ingredient) => _ingredients.Remove(ingredient);

    /// <summary>Lets the ready ingredient fall at a point below the wheel. Returns null if there is none.</summary>
    public CodeBreakerIngredient? DropIngredient(Vector3 target)
    {
        var dropped = readyIngredient.OrNull();
        readyIngredient = null;
        if (readyIngredientPin.Exists())
            readyIngredientPin.DestroyNow();
        readyIngredientPin = null;
        if (!dropped.Exists())
            return null;
        IngredientsLeft--;
        OpenHatch();
        dropped.SetPhysics(kinematic: true, colliderEnabled: false);
        CodeBreakerIngredient.MoveBody(dropped.RigidBody!, target, DropSeconds).Eased(Ease.OutQuad)
            .OnComplete(() => dropped.SetPhysics(kinematic: false, colliderEnabled: true));
        RemoveIngredientFromSpawner(dropped);
        CoreMessageManager.SendMessage(new IngredientDropMessage(dropped));
        Spawn();
        ReadyNextIngredient();
        return dropped;
    }

    private void OpenHatch()
    {
        if (!hatch.Exists())
            return;
        Tweens.Kill(hatch);
        hatch.Transform.TweenLocalRotation(_startingHatchRotation - new Vector3(HatchAngle, 0, 0), HatchOpens).Eased(Ease.OutSine);
        hatch.Transform.TweenLocalRotation(_startingHatchRotation, HatchCloses).Eased(Ease.InCubic).After(HatchDelay);
    }

    /// <summary>Takes back an ingredient that a beetle didn't want.</summary>
    public void TakeBack(CodeBreakerIngredient ingredient)
    {
        const float seconds = 0.5f;
        IngredientsLeft++;
        Spawn();
        ReadyNextIngredient();
        var place = spawnCountText.Exists() ? spawnCountText.Transform.Position : Transform.Position;
        ingredient.Transform.TweenPosition(place, seconds).Eased(Ease.OutSine);
        ingredient.Transform.TweenScale(0, seconds).Eased(Ease.InSine).OnComplete(ingredient.SceneObject.Destroy);
    }
}
