/// <summary>Not built yet: will keep the trade that is in progress.</summary>
public class TradeManager : SingletonManagerBase<TradeManager>
{
    public override bool HasFinishRoutine() => true;
}
