using PrivacyLevel = PrivacySetting.PrivacyLevel;

namespace Tamsel.Settings.Tests;

public class SettingsLossTests : WorldTest
{
    [Fact]
    public void A_choice_that_was_made_while_the_world_moved_is_stored()
    {
        Arrive();
        var settings = GameSettingsManager.instance!;
        ContinueServer();
        // The game has not noticed the loss yet.
        settings.GoToPlayerPrivacy = PrivacyLevel.NoOne;
        settings.ApplySettings();
        Until(() => !NetworkManager.IsLoggedIn, what: "the loss");
        var stored = new CachedUserVar("40311");
        Until(() => stored.Value == (int)PrivacyLevel.NoOne, what: "the server's confirmation");
    }

    [Fact]
    public void A_look_that_was_changed_while_the_world_moved_is_stored()
    {
        Arrive();
        var look = UserManager.Me!.ActiveAvatarLookItem!;
        ContinueServer();
        Until(() => !NetworkManager.IsLoggedIn, what: "the loss");
        look.SaveAndApply().FireAndForget();
        UntilReturned();
        Until(() => !look.IsUnsaved, what: "the server's confirmation");
    }
}
