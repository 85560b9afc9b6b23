/// <summary>Finds the levels of the running game.</summary>
public class CodeBreakerLevelGenerator : BehaviourBase
{
    public CodeBreakerLevel GetLevel(int index) => CodeBreakerGame.instance!.gameData!.levels![index];
}
