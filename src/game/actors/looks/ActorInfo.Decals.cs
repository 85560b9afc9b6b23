// The decal that is being edited. None of this is stored.
public partial class ActorInfo
{
    private ActorInfoDecalEntry? _selectedDecalEntry;
    private float _selectedDecalEntryOutlinePulse;

    public ActorInfoDecalEntry? SelectedDecalEntry
    {
        get => _selectedDecalEntry;
        set
        {
            _selectedDecalEntry = value;
            SetDirty(ActorInfoDirtyType.DecalSelect, true);
        }
    }

    /// <summary>0 to 1, for an outline that catches the eye.</summary>
    public float SelectedDecalEntryOutlinePulse
    {
        get => _selectedDecalEntryOutlinePulse;
        set
        {
            _selectedDecalEntryOutlinePulse = value;
            SetDirty(ActorInfoDirtyType.DecalColor, true);
        }
    }

    public HSVColor SelectedDecalEntryOutlineColor => new(0.5f, _selectedDecalEntryOutlinePulse, 1);
}
