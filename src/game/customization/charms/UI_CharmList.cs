/// <summary>A row of places for charms. Some have one.</summary>
public class UI_CharmList : BehaviourBase
{
    /// <summary>The places of one of these are special. Below, no place is; above, there may be none.</summary>
    private const int FirstSpecial = 2, LastSpecial = 3;

    /// <summary>Pictures of empty places.</summary>
    public List<Sprite> charmSlotSprites = [];
    public Sprite charmIconNormal;
    public Sprite charmIconSpecial;

    [Authored] private List<UI_CharmItem> _charms = [];

    private UI_Panel_CreatureOverview? _panel;

    public IReadOnlyList<UI_CharmItem> Charms => _charms;

    /// <param name="panel">The page. It hears of clicks.</param>
    /// <param name="inCharmCount">The index of the last place with a charm.</param>
    public void Setup(UI_Panel_CreatureOverview panel, int inCharmCount)
    {
        _panel = panel;
        int special = Rng.Range(FirstSpecial, LastSpecial + 1);
        for (int i = 0; i < _charms.Count; i++)
            _charms[i].Setup(this, i == special, i <= inCharmCount);
    }

    public void CharmClicked(UI_CharmItem charm)
    {
        if (charm.Button.IsOn)
        {
            foreach (var other in _charms)
            {
                if (!ReferenceEquals(other, charm))
                    other.Button.IsOn = false;
            }
        }
        _panel.OrNull()?.CharmClicked(this, charm);
    }

    public void DeselectAllCharms()
    {
        foreach (var charm in _charms)
            charm.Button.IsOn = false;
    }
}
