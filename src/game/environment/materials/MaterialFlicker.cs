/// <summary>Makes materials flicker like an old lamp: they change to another colour for a moment, again and again.</summary>
public class MaterialFlicker : ManagedBehaviour
{
    /// <summary>The objects that flicker, with everything below them. Missing means the component's own object.</summary>
    [Authored] private SceneObject[]? _objects;
    [Authored] private string _colorName = "_EmissionColor";

    /// <summary>Only materials flicker whose shader has this text in its name.</summary>
    [Authored] private string _shaderName = "";
    [Authored] private Color _startingColor = Color.White;
    [Authored] private float _startingRandomTimeMin = 0.1f;
    [Authored] private float _startingRandomTimeMax = 0.3f;
    [Authored] private Color _flickerColor = new(0.95f, 0.95f, 0.95f);
    [Authored] private float _flickerRandomTimeMin = 0.01f;
    [Authored] private float _flickerRandomTimeMax = 0.05f;

    private readonly List<SceneObject> _splitObjects = [];
    private readonly List<Material> _flickerMaterials = [];
    private Routine? _flicker;

    /// <summary>Goes on when the object is shown again. Hiding it has ended the routine.</summary>
    protected override void MOnEnable()
    {
        base.MOnEnable();
        if (managedStarted)
            Begin();
    }

    protected override void MStart()
    {
        base.MStart();
        if (_objects is null)
            _splitObjects.Add(SceneObject);
        foreach (var one in _objects ?? [])
        {
            if (!_splitObjects.Contains(one) && !(one.Parent.Exists() && _splitObjects.Contains(one.Parent)))
                _splitObjects.Add(one);
        }
        Begin();
    }

    private void Begin()
    {
        _flicker?.Stop();
        _flickerMaterials.Clear();
        _flicker = StartRoutine(UpdateFlicker());
    }

    public IEnumerator UpdateFlicker()
    {
        foreach (var one in _splitObjects)
        {
            one.Transform.SplitAllMaterials();
            _flickerMaterials.AddRange(one.Transform.GetAllMaterials(_shaderName));
        }
        yield return null;
        while (true)
        {
            yield return Wait.Seconds(Rng.Range(_startingRandomTimeMin, _startingRandomTimeMax));
            UpdateColor(_flickerColor);
            try
            {
                yield return Wait.Seconds(Rng.Range(_flickerRandomTimeMin, _flickerRandomTimeMax));
            }
            finally
            {
                // Also if the object is hidden meanwhile.
                UpdateColor(_startingColor);
            }
        }
    }

    public void UpdateColor(Color inColor)
    {
        foreach (var material in _flickerMaterials)
            material.SetColor(_colorName, inColor);
    }
}
