/// <summary>A quest beside a land on the world map.</summary>
public class UI_WorldMapQuestIcon : BehaviourBase
{
    [Authored] private KxImage _icon;
    [Authored] private UI_Tooltip? _tooltip;

    public float BaseScale { get; private set; }

    public void Init(string questName, Vector3 position, string imageDefId)
    {
        // Read before any tween runs: icons shrink to 0 when hidden, and UI_WorldMapQuestIcons
        // grows them back to this size.
        BaseScale = Transform.LocalScale.X;
        Transform.Position = position;
        SceneObject.Name += "_" + questName;
        _tooltip.OrNull()?.SetOverridingText(questName);
        UI_WorldMapQuestIcons.LoadSprite(_icon, imageDefId);
    }

    /// <summary>
    /// GoToQuest measures from this icon's position to choose the nearest place to travel to.
    /// </summary>
    [Callable] public void BtnClicked() => GetInParents<UI_WorldMapLevelButton>().OrNull()?.GoToQuest(Transform);
}
