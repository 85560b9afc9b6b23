/// <summary>A place in front of some beds. Players who use it see these beds from above and can plant in them.</summary>
public class SanctuaryGreenHouseCameraInteractable : Interactable
{
    [Authored] private SanctuaryGreenHouseBox.EType _cameraType = SanctuaryGreenHouseBox.EType.Planter;

    private bool _isAllowed;

    public VirtualCamera? virtualCamera { get; private set; }
    public List<SanctuaryGreenHouseBox> viewableBoxes { get; } = [];
    public SanctuaryGreenHouseBox.EType cameraType => _cameraType;

    public static SanctuaryGreenHouseCameraInteractable Create(Transform inParent, string inInteractableDefId)
    {
        var point = inParent.SceneObject.GetOrAdd<SanctuaryGreenHouseCameraInteractable>();
        point.Setup(inInteractableDefId);
        return point;
    }

    public void Setup(string inInteractableDefId)
    {
        interactableDefId = inInteractableDefId;
        virtualCamera = GetInChildren<VirtualCamera>(inactive: true);
        ShowCamera(false);
        ClearBoxes();
        SetAllowInteraction(true);
    }

    public void ShowCamera(bool show) => virtualCamera.OrNull()?.Enabled = show;

    public void AddBox(SanctuaryGreenHouseBox inBox)
    {
        if (viewableBoxes.Contains(inBox))
            return;
        viewableBoxes.Add(inBox);
        GetInChildren<TargetGroup>(inactive: true).OrNull()?.Add(inBox.Transform, 1, 1);
    }

    public void ClearBoxes() => viewableBoxes.Clear();

    /// <summary>Ripe plants come first: the player couldn't reach them otherwise, because this place is nearer.</summary>
    private bool HasRipePlants =>
        viewableBoxes.Exists(static box => box.SceneObject.Active && Array.Exists(box.plots, static plot => plot.CanHarvest()));

    protected override void MUpdate()
    {
        base.MUpdate();
        base.SetAllowInteraction(_isAllowed && !HasRipePlants);
    }

    /// <summary>
    /// Players can never use a place whose beds don't exist yet. Owners and guests have beds of their own: in those of the others, they could
    /// plant, but never harvest.
    /// </summary>
    public override void SetAllowInteraction(bool inAllow) => _isAllowed = inAllow
        && _cameraType == (SanctuaryManager.mySanctuary ? SanctuaryGreenHouseBox.EType.Planter : SanctuaryGreenHouseBox.EType.Community)
        && viewableBoxes.Exists(static box => box.SceneObject.Active);

    public override void RequestInteraction(EInteractableMessage inMessage)
    {
        base.RequestInteraction(inMessage);
        if (inMessage == EInteractableMessage.Finish)
        {
            UI_Window_SanctuaryGreenhouse.OpenWindow(
                [.. viewableBoxes.Where(static box => box.SceneObject.Active).SelectMany(static box => box.plots)], this);
        }
    }

    /// <summary>Shows the beds from above, until the player closes the window that asks for it.</summary>
    internal void ShowBeds() => GetInParents<SanctuaryGreenHouseInterior>().OrNull()?.EnableCamera(this);
}
