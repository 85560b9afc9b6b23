using Tamsel.Server;

namespace Tamsel.Items.Tests;

public class SettingsTests : ItemsTest
{
    private static GameSettingsManager Settings => GameSettingsManager.instance!;

    private static (bool, float, PrivacySetting.PrivacyLevel, bool) Now =>
        (Settings.ChatIsFiltered, Settings.CameraSensitivity, Settings.TradingPrivacy, Settings.CameraFollowSetting);

    [Fact]
    public void Settings_belong_to_their_player_and_outlast_the_game()
    {
        Enter();
        Assert.Equal((true, 0.5f, PrivacySetting.PrivacyLevel.Everyone, true), Now);
        int told = 0;
        CoreMessageManager.AddListener<ChatFilterSettingChangedMessage>(_ => told++);
        Settings.ChatIsFiltered = Settings.ChatIsFiltered = false;
        Settings.CameraSensitivity = 0.12345f;
        Settings.TradingPrivacy = PrivacySetting.PrivacyLevel.FollowsOnly;
        Settings.CameraFollowSetting = false;
        var mine = (false, 0.123f, PrivacySetting.PrivacyLevel.FollowsOnly, false);
        Assert.Equal((1, mine), (told, Now));

        var sensitivity = new CachedUserVar("40308");
        Assert.Equal(500, sensitivity.Value);
        int sent = 0;
        CoreMessageManager.AddListener<InventoryListResponse>(_ => sent++);
        Settings.ApplySettings();
        Until(() => sent == 3);
        Assert.Equal(123, sensitivity.Value);
        Settings.ApplySettings();
        Run(1);
        Assert.Equal(3, sent);

        var me = Me;
        UserManager.Me = new MyUserInfo("other", "", "");
        Assert.Equal(500, sensitivity.Value);
        UserManager.Me = me;
        Assert.Equal(123, sensitivity.Value);

        Restart();
        Enter(SeedAccounts.Friend);
        Assert.Equal((true, 0.5f, PrivacySetting.PrivacyLevel.Everyone, true), Now);
        Restart();
        Enter();
        Assert.Equal(mine, Now);
    }

    [Fact]
    public void Variables_change_together_once_the_server_has_said_so()
    {
        Enter();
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
