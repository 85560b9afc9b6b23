/// <summary>Base of the game's own managers: <c>QuestManager.instance</c>.</summary>
public abstract class SingletonManagerBase<T> : ManagerBase where T : ManagerBase
{
    [SetInstance] public static T? instance;
}
