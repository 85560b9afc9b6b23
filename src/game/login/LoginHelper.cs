/// <summary>One attempt to log in.</summary>
public partial class LoginHelper : BehaviourBase
{
    /// <summary>The attempt that runs.</summary>
    public static LoginHelper? instance { get; private set; }

    /// <summary>Items that came before were the player's all along.</summary>
    public bool loginStartupItemRequestsComplete { get; private set; }
}
