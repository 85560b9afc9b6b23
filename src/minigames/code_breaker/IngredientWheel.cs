/// <summary>The wheel with the ingredients. The player turns a colour to the bottom, and lets an ingredient fall from there.</summary>
public class IngredientWheel : BehaviourBase
{
    private const int FewestColors = 2;

    public BeetleController? beetleController;

    /// <summary>Where ingredients leave the wheel.</summary>
    public Transform dropPoint;
    public TouchDrag? dragWheel;

    /// <summary>The templates, in the order of the colours. The first place is for no colour.</summary>
    [EnumList(typeof(CodeColor)), Authored] private List<CodeBreakerIngredient?> _ingredients = [];

    /// <summary>The compartments for 2 colours, for 3 colours, and so on.</summary>
    public List<SceneObject> ingredientCountOptions = [];

    /// <summary>The walls between the compartments, in the same order.</summary>
    public List<SceneObject> ingredientBins = [];

    private readonly List<CodeColorSpawner> _activeSpawners = [];
    private int _ingredientsPerSpawner, _pausedCount;

    /// <summary>The number of colours in the current level.</summary>
    public int IngredientTypeCount { get; private set; }

    public bool Paused => _pausedCount > 0;
    public bool CanSpinWheel => !Paused;
    public IReadOnlyList<CodeColorSpawner> ActiveSpawners => _activeSpawners;

    /// <summary>The colour that would be dropped now.</summary>
    public CodeColor ColorAtBottom => FindNearestSpawner(dropPoint.Position).OrNull()?.ingredientPrefab.OrNull()?.color ?? CodeColor.None;

    protected override void OnCreate()
    {
        base.OnCreate();
        this.Listen<CodeBreakerGamePausedMessage>(message => _pausedCount = message.Count(_pausedCount));
        this.Listen<CodeColorSpawnerActiveMessage>(message => Register(message.Spawner));
        this.Listen<CodeColorSpawnerDeactiveMessage>(message => _activeSpawners.Remove(message.Spawner));
        this.Listen<IngredientDiscardedMessage>(message => TakeBack(message.Ingredient));
    }

    private void Register(CodeColorSpawner spawner)
    {
        if (_activeSpawners.Contains(spawner))
            return;
        _activeSpawners.Add(spawner);
        spawner.Setup(Get<RigidBody>()!, _ingredientsPerSpawner, 360f / IngredientTypeCount);
    }

    private void TakeBack(CodeBreakerIngredient ingredient) => _activeSpawners
        .Find(spawner => spawner.ingredientPrefab.Exists() && ingredient.Name.StartsWith(spawner.ingredientPrefab.Name, StringComparison.Ordinal))
        .OrNull()?.TakeBack(ingredient);

    /// <summary>Fills the wheel for a level.</summary>
    /// <returns>False if the wheel has too few compartments for the colours.</returns>
    public bool Setup(CodeColor colorSet, int ingredientsPerSpawner)
    {
        CodeColor[] colors = [.. Enum.GetValues<CodeColor>().Where(color => (color & colorSet) != CodeColor.None)];
        _ingredientsPerSpawner = ingredientsPerSpawner;
        IngredientTypeCount = colors.Length;
        dragWheel.OrNull()?.SetSnapAngle(colors.Length);
        ClearIngredients();
        int option = colors.Length - FewestColors;
        for (int i = 0; i < ingredientBins.Count; i++)
            ingredientBins[i].SetActive(i == option);
        if ((uint)option >= (uint)ingredientCountOptions.Count)
        {
            Dbg.LogError($"Code Breaker: Incorrect number of ingredients for Ingredient Wheel! ({colors.Length})");
            return false;
        }
        var layout = ingredientCountOptions[option];
        // The spawners need their templates before they are switched on.
        var spawners = layout.GetAllInChildren<CodeColorSpawner>(inactive: true);
        if (spawners.Count != colors.Length)
            Dbg.LogError("Code Breaker: Incorrect number of spawners found for Ingredient Wheel!");
        for (int i = 0; i < Math.Min(spawners.Count, colors.Length); i++)
        {
            if (_ingredients.ElementAtOrDefault(EnumListAttribute.EnumValueToIndex(colors[i])).OrNull() is { } template)
                spawners[i].ingredientPrefab = template;
        }
        layout.SetActive(true);
        return true;
    }

    public void ClearIngredients()
    {
        foreach (var option in ingredientCountOptions)
            option.SetActive(false);
    }

    [Callable]
    public void OnIngredientDrop()
    {
        if (!beetleController.Exists() || !beetleController.CanHandleDrop || Paused)
            return;
        FindNearestSpawner(dropPoint.Position).OrNull()?.DropIngredient(dropPoint.Position);
        CodeBreakerAudio.PlayDropButton();
    }

    /// <summary>Turns the wheel until the ingredient of this colour is at the bottom.</summary>
    public void TurnTo(CodeColor color)
    {
        if (_activeSpawners.Find(spawner => spawner.ingredientPrefab.OrNull()?.color == color).OrNull() is { } wanted)
            dragWheel.OrNull()?.TurnTo(wanted);
    }

    public CodeColorSpawner? FindNearestSpawner(Vector3 point) =>
        _activeSpawners.MinBy(spawner => Vector3.DistanceSquared(spawner.dropPoint.Position, point));
}
