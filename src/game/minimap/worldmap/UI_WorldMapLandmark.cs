/// <summary>A landmark on the world map. It is only there once the player has found it.</summary>
public class UI_WorldMapLandmark : BehaviourBase
{
    [ChartDef("CraftableItem")] public string landmarkDefId = "";

    protected override void OnStart()
    {
        SceneObject.SetActive(Landmark.IsFound(landmarkDefId));
        // Below the places, the player and friends.
        if (GetInParents<UI_WorldMapLevelButton>()?.subButtonParent.OrNull() is not { } places)
            return;
        SceneObject.SetParent(places.SceneObject, keepWorld: false);
        SceneObject.SiblingIndex = 0;
    }
}
