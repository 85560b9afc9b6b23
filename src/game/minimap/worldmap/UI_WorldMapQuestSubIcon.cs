/// <summary>A line with the name of a quest, beside the selected land on the world map.</summary>
public class UI_WorldMapQuestSubIcon : BehaviourBase
{
    [Authored] private KxImage _icon;
    [Authored] private KxTextLabel _label;

    public void Init(string questName, Vector3 position, string imageDefId)
    {
        _label.Text = questName;
        Transform.Position = position;
        SceneObject.Name += "_" + questName;
        UI_WorldMapQuestIcons.LoadSprite(_icon, imageDefId);
    }
}
