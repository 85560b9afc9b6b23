/// <summary>Base of the game's own managers. The live manager is reached through its class: <c>QuestManager.instance</c>.</summary>
public abstract class SingletonManagerBase<T> : ManagerBase where T : ManagerBase
{
    [SetInstance] public static T? instance;
}
