using Tamsel.Builder;
using Tamsel.Server;

namespace Tamsel.Authoring.Tests;

/// <summary>The tool's window, which needs the whole game.</summary>
public class ToolWindowTests : WorldTest
{
    protected override ServerOptions Adjust(ServerOptions options) =>
        options with { DefinitionFiles = static () => new DefinitionFiles(), IsForDevelopers = true };

    [Fact]
    public void Developers_can_log_in_again_when_their_login_ends_while_the_tool_is_open()
    {
        Arrive();
        UI_Window_Definitions.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Definitions>().OrNull() is { IsOpen: true }, what: "the tool");
        var tool = CoreWindowManager.GetWindow<UI_Window_Definitions>()!;
        var form = tool.SceneObject.FindBelow("Login")!;
        LogIn();
        string token = Lathwork.AuthToken;
        OnServer(() => Part<Tokens>().End(token));
        Press("UI_Window_Definitions/DeliverButton");
        Until(() => form.ActiveSelf, what: "the form");
        LogIn();

        void LogIn()
        {
            Lathwork.login(SeedAccounts.Ready, PasswordOf(SeedAccounts.Ready));
            Until(() => !form.ActiveSelf && !tool.IsBusy && PropertyEditor.CurrentProject is { IsLoaded: true }, 60, "the definitions");
        }
    }
}
