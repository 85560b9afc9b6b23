/// <summary>Floats over the object that the owner has selected while decorating, with a button that takes it away.</summary>
public class UI3D_SanctuaryItem : UI_ScreenSpaceTransform
{
    private SanctuaryObjectBase? _sanctuaryObject;

    /// <summary>The selected object; null if there is none.</summary>
    public SanctuaryObjectBase? SanctuaryObject
    {
        get
        {
            if (!TargetTransform.Exists())
                return null;
            if (!_sanctuaryObject.Exists() || _sanctuaryObject.Transform != TargetTransform)
                _sanctuaryObject = TargetTransform.Get<SanctuaryObjectBase>();
            return _sanctuaryObject.OrNull();
        }
    }

    protected override void MStart()
    {
        base.MStart();
        this.Listen<SanctuaryObjectSelectedMessage>(message => Follow(message.sanctuaryObject.OrNull()?.Transform));
    }

    /// <summary>Without a selected object, the element waits at the controller. It would be destroyed without a target.</summary>
    private void Follow(Transform? target)
    {
        TargetTransform = target.OrNull() ?? SanctuaryController.instance.OrNull()?.Transform;
        // Above the object: whoever clicks it twice must not put it away.
        WorldOffset = Vector3.UnitY * (SanctuaryObject.OrNull()?.meshColliderSize.Y ?? 0);
    }

    public override void UpdateVisibilityAndAlpha()
    {
        bool isVisible = SanctuaryObject.Exists();
        CurrentVisibilityState = isVisible ? VisibilityState.Visible : VisibilityState.Off;
        CanvasGroup.Alpha = DestAlpha = isVisible ? 1 : 0;
        Transform.LocalScale = Vector3.One;
    }

    [Callable]
    public void BtnClicked_Remove()
    {
        if (SanctuaryObject.OrNull() is not { } thing || SanctuaryController.instance.OrNull() is not { } home)
            return;
        Follow(null);
        home.RemoveFromUI(thing.item);
    }
}
