/// <summary>The list of quests beside the selected land on the world map.</summary>
public class UI_WorldMapQuestSubIcons : BehaviourBase
{
    /// <summary>The card behind the list. Its height is that of one line.</summary>
    [Authored] private Rect _background;
    [Authored] private UI_WorldMapQuestSubIcon _template;

    /// <summary>Marks the place of a quest on the map. It appears together with the list.</summary>
    [Authored] private UI_WorldMapQuestIcon _markTemplate;

    /// <summary>Where the middle of the list is.</summary>
    [Authored] private Transform _locator;
    public float distanceBetweenSubIcons = 1.15f;
    public float overlayScalingValue = 0.85f;

    private readonly List<UI_WorldMapQuestSubIcon> _entries = [];
    private float _narrowedBy;

    /// <summary>Makes the list narrower than usual. Long names get smaller letters.</summary>
    internal void Narrow(float by)
    {
        float wider = _narrowedBy - by;
        _narrowedBy = by;
        _background.Width += wider;
        _template.Rect.Width += wider;
        foreach (var entry in _entries)
            entry.Rect.Width += wider;
    }

    /// <summary>Moves the list. The marks keep their places on the map.</summary>
    internal void MoveTo(Vector3 place)
    {
        var way = place - Transform.LocalPosition;
        Transform.LocalPosition = place;
        foreach (var entry in _entries)
        {
            if (entry.Mark.OrNull() is { } mark)
                mark.Transform.LocalPosition -= way;
        }
    }

    /// <summary>Whether a mark lies over a part of the map, which is given in the space of this list's parent.</summary>
    internal bool Covers(Area part)
    {
        var place = Transform.LocalPosition;
        return _entries.Exists(entry => entry.Mark.OrNull() is { } mark
            && mark.Rect.Area.Move((place + mark.Transform.LocalPosition).AsVector2()).Overlaps(part));
    }

    /// <param name="questName">The name of the quest.</param>
    /// <param name="iconDefId">The picture of quests of this kind.</param>
    /// <param name="place">Where the quest is on the map. Null if it has no such place.</param>
    public void AddIcon(string questName, string iconDefId, Vector3? place = null)
    {
        _template.SceneObject.SetActive(false);
        var entry = _template.SceneObject.Copy(SceneObject).Get<UI_WorldMapQuestSubIcon>()!;
        entry.Init(questName, _locator.Position, iconDefId);
        entry.SceneObject.SetActive(true);
        if (place is { } there)
        {
            entry.Mark = _markTemplate.SceneObject.Copy(SceneObject).Get<UI_WorldMapQuestIcon>()!;
            entry.Mark.Init(questName, there, iconDefId);
            entry.Mark.SceneObject.SetActive(true);
        }
        _entries.Add(entry);
    }

    public void CalculatePositions()
    {
        int count = _entries.Count;
        if (count == 0)
            SceneObject.SetActive(false);
        if (count < 2)
            return;
        // The size and not the scale, so that the corners stay round.
        _background.Size = _background.Size with { Y = overlayScalingValue * _background.Size.Y * count };
        for (int i = 0; i < count; i++)
            _entries[i].Transform.Position = _locator.Position + new Vector3(0, distanceBetweenSubIcons * ((count - 1) / 2f - i), 0);
    }
}
