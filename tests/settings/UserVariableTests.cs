using Tamsel.Server;

namespace Tamsel.Settings.Tests;

public class UserVariableTests : ItemsTest
{
    [Fact]
    public void Variables_change_together_once_the_server_has_said_so()
    {
        Enter();
        Part<WorldFacts>().Variables["40301"] =
            new VariableFacts(UserVarType.Any, ClientMaySet: true, HasSeveralValues: true);
        var scores = new CachedUserVar("40301");
        scores.SetValueLazy(1, 10, 0);
        scores.SetValueLazy(2, 20_000_000_000, 0);
        scores.SetValueLazy(1, 11, 0);
        scores.ApplyPendingSetOperations();
        Assert.Equal((1, 1), (scores[1], scores[2]));
        var answer = Await(CoreMessageManager.AwaitMessage<InventoryListResponse>(5000));
        Assert.Single(answer!.Items);
        Assert.Equal((11, 20_000_000_000, 1), (scores[1], scores[2], scores[3]));
    }
}
