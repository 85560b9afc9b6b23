using static BuildersFollyResource;

/// <summary>Gives what is in a vat, or drips from it, the colour that the player has chosen for the vat.</summary>
public class BuildersFollyDye : BehaviourBase
{
    /// <summary>The pictures and models are white.</summary>
    private EResourceColor _shown = EResourceColor.White;
    private BuildersFollyStationTile? _vat;

    protected override void OnStart() => _vat = GetInParents<BuildersFollyStationTile>();

    protected override void OnUpdate()
    {
        if (_vat.OrNull()?.resourceDyeColor_output is not { } color || color == _shown)
            return;
        _shown = color;
        Get<Visual>()!.OwnMaterial()!.Color = BuildersFollyGame.instance.OrFail().dyeColors[(int)color];
    }
}
