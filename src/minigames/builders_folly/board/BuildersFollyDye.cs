using static BuildersFollyResource;

/// <summary>Gives the liquid in a vat the colour that the player has chosen for the vat.</summary>
public class BuildersFollyDye : BehaviourBase
{
    /// <summary>The colour that the liquid shows now. Its model is white.</summary>
    private EResourceColor _shown = EResourceColor.White;
    private BuildersFollyStationTile? _vat;

    protected override void OnStart() => _vat = GetInParents<BuildersFollyStationTile>();

    protected override void OnUpdate()
    {
        if (_vat.OrNull()?.resourceDyeColor_output is not { } color || color == _shown)
            return;
        _shown = color;
        GetInChildren<Visual>()!.OwnMaterial()!.Color = BuildersFollyGame.instance.OrFail().dyeColors[(int)color];
    }
}
