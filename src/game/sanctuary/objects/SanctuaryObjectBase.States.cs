// The states of an object, such as on and off. Each state shows its own models.
public partial class SanctuaryObjectBase
{
    public class States(Transform parent)
    {
        /// <summary>The parent of the models of this state.</summary>
        public Transform parent { get; } = parent;
    }

    private int _interactableState = -1;

    public List<States> stateList { get; private set; } = [];
    public SanctuaryItemDefComponent? sanctuaryItemDefComponent { get; private set; }

    /// <summary>The index of the current state. -1 if the object has none.</summary>
    public int interactableState => _interactableState;

    /// <summary>Creates a place for the models of each state.</summary>
    public void SetStates(Transform inParent, SanctuaryItemDefComponent? inItemDefComponent)
    {
        sanctuaryItemDefComponent = inItemDefComponent;
        stateList = [];
        for (int i = 0; i < inItemDefComponent?.availableStates.Count; i++)
        {
            var place = new SceneObject($"State_Attach_{i}", inParent.SceneObject);
            place.Transform.ResetLocal();
            stateList.Add(new States(place.Transform));
        }
    }

    /// <summary>Takes a model that belongs to a state. It is hidden until the state begins.</summary>
    public void SetupInteractableState(int inIndex, SceneObject? inModel)
    {
        if (!inModel.Exists() || stateList.ElementAtOrDefault(inIndex) is not { } state)
            return;
        inModel.Transform.SetParentAndResetToZero(state.parent);
        state.parent.SceneObject.SetActive(false);
    }

    /// <param name="inInit">The object is being built, so nothing needs to be saved.</param>
    /// <param name="inState">The index of the state. Too high ones begin again with the first.</param>
    public void ChangeInteractableState(bool inInit, int inState)
    {
        int next = stateList.Count == 0 ? -1 : inState < 0 || inState >= stateList.Count ? 0 : inState;
        if (next != _interactableState)
        {
            _interactableState = next;
            SaveInteractableState(inInit);
        }
        UpdateInteractableState();
    }

    public void UpdateInteractableState()
    {
        for (int i = 0; i < stateList.Count; i++)
            CoreSharedUtils.SetActive(stateList[i].parent, i == _interactableState);
    }

    public void SaveInteractableState(bool inInit)
    {
        if (!inInit)
            UpdateObject(false);
    }

    /// <summary>Switches to the next state, and saves.</summary>
    public void UIChangeState()
    {
        ChangeInteractableState(false, _interactableState + 1);
        Home.OrNull()?.SaveChanges();
    }
}
