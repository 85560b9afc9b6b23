/// <summary>The stage of the dye shop. What is in the kettle has the colour of the chosen dye.</summary>
public class UI_Stage_DyeShop : UI_Stage
{
    private static readonly int _emissionColor = Names.Id("_EmissionColor");

    [Authored] private StageCameraSetting _cameraSetting_Default = new();
    [Authored] private List<MeshVisual> _cauldronLiquidRenderers = [];
    [Authored] private Light? _cauldronLight;

    /// <summary>All get the colour of the dye.</summary>
    [Authored] private List<ParticleEffect> _particleSystems = [];
    [Authored] private SceneObject? _particleSystemGroup;
    [Authored] private ActorNPCSpawner _shopkeep;

    /// <summary>Stirs the kettle.</summary>
    [Authored] private Animator? _ladleAnimator;

    public override Transform? SpinTarget => null;
    public override StageCameraSetting ActiveCameraSetting => _cameraSetting_Default;

    protected override void OnStart()
    {
        base.OnStart();
        SetCurrentDye(null);
        CoreMessageManager.SendMessage(new UIDyeShopStageLoadedMessage(this));
    }

    public override void RemoveScene(string inLevelDefId)
    {
        _cameraSetting_Default.VirtualCamera.OrNull()?.SceneObject.SetActive(false);
        base.RemoveScene(inLevelDefId);
    }

    /// <summary>Fills the kettle with a dye.</summary>
    /// <param name="inDef">Null empties the kettle. So does something that has no colour.</param>
    public void SetCurrentDye(BaseDef? inDef)
    {
        var dye = inDef?.GetComponent<ColorDefComponent>();
        foreach (var liquid in _cauldronLiquidRenderers)
            liquid.SceneObject.SetActive(dye is not null);
        _cauldronLight.OrNull()?.SceneObject.SetActive(dye is not null);
        _particleSystemGroup.OrNull()?.SetActive(dye is not null);
        if (dye is null)
            return;
        var color = dye.color.Color;
        foreach (var material in _cauldronLiquidRenderers.Select(static liquid => liquid.Material).OfType<Material>())
        {
            material.Color = color;
            if (material.Has(_emissionColor))
                material.SetVector(_emissionColor, color);
        }
        _cauldronLight.OrNull()?.Color = color;
        foreach (var particles in _particleSystems)
            particles.Color = color;
    }

    public void SetIsCrafting(bool isCrafting)
    {
        ShopkeepAnimation.SetIsCrafting(_shopkeep, isCrafting);
        _ladleAnimator.OrNull()?.SetBool(ShopkeepAnimation.IsCrafting, isCrafting);
    }
}

/// <summary>Sent when the stage of the dye shop has loaded.</summary>
public class UIDyeShopStageLoadedMessage(UI_Stage_DyeShop stage) : Message
{
    public readonly UI_Stage_DyeShop stage = stage;
}
