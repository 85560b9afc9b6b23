/*
 * Changes one player's settings and follows them from the client to the server and back, through a
 * change of user and two restarts. Setters act on the client at once, while ApplySettings sends
 * the values on; until then the server keeps the old ones.
 */
using Tamsel.Server;

namespace Tamsel.Settings.Tests;

public class PlayerSettingsTests : ItemsTest
{
    /// <summary>
    /// A property and not a field, so that it finds the current manager after a restart.
    /// </summary>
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
        // Runs the setter twice with the same value. Only the first run is a change, so one
        // message is expected.
        Settings.ChatIsFiltered = Settings.ChatIsFiltered = false;
        Settings.CameraSensitivity = 0.12345f;
        Settings.TradingPrivacy = PrivacySetting.PrivacyLevel.FollowsOnly;
        Settings.CameraFollowSetting = false;
        // Taking pictures changes this for a while. It is no choice of the player, so it isn't stored with the three others.
        Settings.OverrideControlMode = GameSettingsManager.ControlSetting.FirstPerson;
        // Sensitivity is kept in thousandths: 0.12345 becomes 123 and reads back as 0.123.
        var mine = (false, 0.123f, PrivacySetting.PrivacyLevel.FollowsOnly, false);
        Assert.Equal((1, mine), (told, Now));

        var sensitivity = new CachedUserVar("40308");
        Assert.Equal(500, sensitivity.Value);
        Assert.Equal(500, OnServer(() => Part<UserVars>().Get(Me.UUID, "40308")));
        int sent = 0;
        CoreMessageManager.AddListener<InventoryListResponse>(_ => sent++);
        Settings.ApplySettings();
        Until(() => sent == 3);
        Assert.Equal(123, sensitivity.Value);
        // Nothing has changed since the last call, so no further answer may come.
        Settings.ApplySettings();
        Run(1);
        Assert.Equal(3, sent);

        var me = Me;
        // Values belong to whoever is Me when they are read: the same objects must show defaults
        // for another player, and the old values after the switch back.
        UserManager.Me = new MyUserInfo("other", "", "");
        Assert.Equal((500, 0.5f), (sensitivity.Value, Settings.CameraSensitivity));
        UserManager.Me = me;
        Assert.Equal((123, 0.123f), (sensitivity.Value, Settings.CameraSensitivity));

        Restart();
        Enter(SeedAccounts.Friend);
        Assert.Equal((true, 0.5f, PrivacySetting.PrivacyLevel.Everyone, true), Now);
        Restart();
        Enter();
        Assert.Equal(mine, Now);
    }
}
