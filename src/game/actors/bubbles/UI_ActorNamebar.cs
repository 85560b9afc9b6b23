/// <summary>Shows only the name of a creature.</summary>
[NotYetUsed("For creatures without a UI_ActorBubble. In this game, all have one.")]
public class UI_ActorNamebar : UI_ScreenSpaceTransform
{
    public KxTextLabel namebarText;
    [Runtime] public ActorBase? _targetActor;

    protected override void MStart()
    {
        base.MStart();
        if (!_targetActor.Exists())
            return;
        TargetTransform = _targetActor.OffsetTransform.Transform;
        UpdateNamebarText();
    }

    /// <summary>
    /// Copies the name only when called, so a later change of ActorName needs another call.
    /// _targetActor must be set before, because nothing here checks it for null.
    /// </summary>
    public void UpdateNamebarText() => namebarText.Text = Markup.Literal(_targetActor!.ActorName);
}
