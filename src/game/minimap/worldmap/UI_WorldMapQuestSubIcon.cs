/// <summary>A line with the name of a quest, beside the selected land on the world map.</summary>
public class UI_WorldMapQuestSubIcon : BehaviourBase, IPointerEnter
{
    private const float PunchSeconds = 0.6f;

    [Authored] private KxImage _icon;
    [Authored] private KxTextLabel _label;

    /// <summary>Shows on the map where the quest is.</summary>
    public UI_WorldMapQuestIcon? Mark { get; set; }

    public void Init(string questName, Vector3 position, string imageDefId)
    {
        _label.Text = questName;
        Transform.Position = position;
        SceneObject.Name += "_" + questName;
        UI_WorldMapQuestIcons.LoadSprite(_icon, imageDefId);
    }

    [Callable] public void BtnClicked() => GetInParents<UI_WorldMapLevelButton>().OrNull()?.GoToQuest(Mark.OrNull()?.Transform);

    /// <summary>Draws attention to the quest's place on the map.</summary>
    public void OnPointerEnter(PointerEvent pointer)
    {
        if (!Mark.Exists())
            return;
        Tweens.Kill(Mark.Transform, complete: true);
        Mark.Transform.PunchScale(new Vector3(0.8f), PunchSeconds, 3, 0.4f);
    }
}
