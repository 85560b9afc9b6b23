/// <summary>Shows only the name of a creature. For creatures without a <see cref="UI_ActorBubble"/>; in this game, all have one.</summary>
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

    public void UpdateNamebarText() => namebarText.Text = Markup.Literal(_targetActor!.ActorName);
}
