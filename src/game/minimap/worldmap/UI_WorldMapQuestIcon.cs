/// <summary>A quest beside a land on the world map.</summary>
public class UI_WorldMapQuestIcon : BehaviourBase
{
    [Authored] private KxImage _icon;
    [Authored] private UI_Tooltip? _tooltip;

    public float BaseScale { get; private set; }

    /// <summary>Whether players can do the quest once a day. No arrow leads to these.</summary>
    internal bool IsDaily { get; private set; }

    public void Init(string questName, Vector3 position, string imageDefId)
    {
        BaseScale = Transform.LocalScale.X;
        IsDaily = imageDefId == ImageDefDefines.MAP_DAILYQUEST;
        Transform.Position = position;
        SceneObject.Name += "_" + questName;
        _tooltip.OrNull()?.SetOverridingText(questName);
        UI_WorldMapQuestIcons.LoadSprite(_icon, imageDefId);
    }

    [Callable] public void BtnClicked() => GetInParents<UI_WorldMapLevelButton>().OrNull()?.GoToQuest(this);
}
