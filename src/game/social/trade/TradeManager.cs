/// <summary>The trade that is under way.</summary>
public class TradeManager : SingletonManagerBase<TradeManager>
{
    public override bool HasFinishRoutine() => true;
}
