/// <summary>A landmark on the world map. It is only there once the player has found it.</summary>
public class UI_WorldMapLandmark : BehaviourBase, IPointerClick
{
    [ChartDef("CraftableItem")] public string landmarkDefId = "";

    /// <summary>Tells the landmark's name.</summary>
    [Authored] private UI_Tooltip? _tooltip;

    protected override void OnStart()
    {
        SceneObject.SetActive(Landmark.IsFound(landmarkDefId));
        _tooltip.OrNull()?.SetOverridingText(BaseDef.GetDef(landmarkDefId)?.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? "");
        // Below the places, the player and friends.
        if (GetInParents<UI_WorldMapLevelButton>()?.subButtonParent.OrNull() is not { } places)
            return;
        SceneObject.SetParent(places.SceneObject, keepWorld: false);
        SceneObject.SiblingIndex = 0;
    }

    /// <summary>Does nothing, but keeps the click from the land below, which would take the player there.</summary>
    public void OnPointerClick(PointerEvent pointer) { }
}
