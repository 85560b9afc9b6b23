/*
 * Plays voice calls between the running game and a second player whom the test moves by hand. The
 * game's side is TamselVoiceManager with its windows; the other side is a Caller, made by Call,
 * which reads and writes the call messages and also has a voice login of its own. In the usual
 * order, INVITE names a channel, CANJOIN answers it, CANJOINYES lets the answerer in, and then the
 * second player needs LogIn before Join. The tests poll with Until, because messages, sound and
 * windows arrive some time after the step that causes them. Loudness and Sing share one pitch, so
 * a test can tell the sung note from other sound.
 */
using Services.VoiceChat;
using Tamsel.Protocol;

namespace Tamsel.ChatVoice.Tests;

public class CallTests : ChatTest
{
    /// <summary>
    /// In turns per second. Sing and Loudness must use the same value, or the measurement would
    /// miss the note that is sung.
    /// </summary>
    private const float Pitch = 1240;

    /// <summary>
    /// Looks up the instance at each use, so it follows a manager that is replaced. It needs a game
    /// that has already made one.
    /// </summary>
    private static TamselVoiceManager Voice => TamselVoiceManager.instance!;

    /// <summary>Measures how loud a note is in everything that the game plays.</summary>
    private sealed class Ear : IMixEffect
    {
        /// <summary>
        /// Volatile, so that a test polling it sees the newest value even if the mixer runs on
        /// another thread.
        /// </summary>
        public volatile float Heard;

        /// <summary>
        /// Leaves the samples as they are and replaces the last value instead of adding to it, so
        /// Heard falls again once the note stops.
        /// </summary>
        public void Process(Span<float> samples, int channels) => Heard = Loudness(samples, channels, Mixer.SampleRate);
    }

    /// <summary>
    /// Multiplies each frame with a pointer that turns at Pitch and adds up the products. The note
    /// adds up in one direction, while other pitches largely cancel out. A sine of height 0.4 gives
    /// a mean product of 0.2, which the factor 2 turns back into 0.4. An empty span gives NaN,
    /// which fails both the tests for "loud" and those for "silent".
    /// </summary>
    private static float Loudness(Span<float> samples, int channels, int rate)
    {
        // Takes the first channel of each frame. With two channels, i runs 0, 2, 4 and i /
        // channels gives the frames 0, 1, 2, so the pitch doesn't depend on the number of
        // channels.
        var sum = Complex.Zero;
        for (int i = 0; i < samples.Length; i += channels)
            sum += samples[i] * Complex.FromPolarCoordinates(1, Math.Tau * Pitch * (i / channels) / rate);
        return (float)(2 * sum.Magnitude / (samples.Length / channels));
    }

    /// <summary>
    /// The caller keeps the position, so the next block goes on where this one ended, without a
    /// jump in the wave. The remainder by 1 drops whole turns and keeps the angle below one turn,
    /// however long the note lasts.
    /// </summary>
    private static void Sing(Span<float> into, ref int at)
    {
        foreach (ref float sample in into)
            sample = 0.4f * MathF.Sin(MathF.Tau * (Pitch * at++ / VoiceFormat.SampleRate % 1));
    }

    /// <summary>A microphone that hears a note all the time, in time with the game's clock.</summary>
    private static void SingIntoMicrophone()
    {
        // Counts the samples handed out so far. The function below captures it, so it lives on
        // between the microphone's reads.
        int at = 0;
        double start = Clock.UnscaledTime;
        Microphone.Source = into =>
        {
            // What should have been sung by now, less what has been handed out: at 0.5 seconds,
            // with 0.4 seconds handed out, a tenth of a second is due. Clamp turns a negative
            // number into an empty read. If more is due than fits, the rest comes with later
            // reads, because the position grows by what was written.
            int due = (int)((Clock.UnscaledTime - start) * VoiceFormat.SampleRate) - at;
            into = into[..Math.Clamp(due, 0, into.Length)];
            Sing(into, ref at);
            return into.Length;
        };
    }

    /// <summary>
    /// Signs in with the account's own password and hands its uuid and token to the Caller. It
    /// returns once the link is ready, so a test can write at once. Messages such as INVITE arrive
    /// from here on, but the voice channel still needs LogIn and Join. The test has to dispose the
    /// result.
    /// </summary>
    private Caller Call(string email = SeedAccounts.Friend)
    {
        var guest = Visitor(email);
        var (_, account) = Authenticate(email, PasswordOf(email));
        var caller = new Caller(guest, (string)account["uuid"]!, (string)account["auth_token"]!);
        Until(() => caller.IsReady, what: "the voice link");
        return caller;
    }

    /// <summary>
    /// Waits for the next message that matters and returns it, so that a test can read its channel.
    /// CANJOINNO_CHANNELCLOSED is passed over unless it is the one expected. Any other message ends
    /// the wait too and then fails the comparison, which names the wrong message instead of running
    /// out of time.
    /// </summary>
    private TempChatMessage Expect(Caller caller, EChatMessage message)
    {
        TempChatMessage? step = null;
        // Everybody who was called hears that the call has ended, also those who know it.
        Until(() => (step = caller.Read()) is not null
            && (step.Message == message || step.Message != EChatMessage.CANJOINNO_CHANNELCLOSED), what: $"{message}");
        Assert.Equal(message, step!.Message);
        return step;
    }

    /// <summary>Another player calls this one.</summary>
    private void Invite(Caller caller, string channel)
    {
        // Forgets earlier answers. Otherwise the wait below could end at the answer to a previous
        // call.add, before the service has dealt with this one.
        caller.Heard.Clear();
        caller.Ask(new { cmd = "call.add", attendee = Me });
        // The INVITE must follow the service's answer. This waits for an answer of any content and
        // doesn't check that it is a yes.
        Until(() => caller.Last("call.add") is not null);
        caller.Write(Me, channel, EChatMessage.INVITE);
    }

    /// <summary>
    /// Here the game calls and the friend picks up. The test then follows the sound in both
    /// directions, mutes each of them, and ends with the buttons of the window.
    /// </summary>
    [Fact]
    public void Two_players_hear_each_other_until_one_is_muted()
    {
        Arrive();
        using var friend = Call();
        SingIntoMicrophone();
        var ear = new Ear();
        AudioSystem.Mixer.InsertFirst(ear);

        Voice.SendInviteToChannel(friend.Uuid, "Friend");
        string channel = Expect(friend, EChatMessage.INVITE).Channel;
        // The game answers CANJOIN with CANJOINYES because it has invited this player. Without an
        // invitation the answer would be CANJOINNO_CHANNELCLOSED.
        friend.Write(Me, channel, EChatMessage.CANJOIN);
        Expect(friend, EChatMessage.CANJOINYES);
        friend.LogIn();
        friend.Join(channel);
        Until(() => Voice.GetParticipants() is { Count: 2 }, what: "both in the call");

        // The friend hears the player.
        var decoder = VoiceFormat.CreateDecoder();
        float[] sound = new float[VoiceFormat.PlaybackSamplesPerPacket];
        float heard = 0;
        // Decodes the packets in their order with one decoder, since a decoder carries state from
        // packet to packet. The note is sung at 0.4, so a value above 0.25 means that a good part
        // of it has come through.
        Until(() =>
        {
            foreach (byte[] packet in friend.TakeSounds())
                heard = Loudness(sound.AsSpan(0, decoder.Decode(packet, sound, sound.Length)), 1, VoiceFormat.PlaybackRate);
            return heard > 0.25f;
        }, what: "the player's voice");
        Voice.MuteMyself();
        // Packets sent before the muting may still be under way. They get 0.3 seconds to arrive
        // and are thrown away; the full second after that must bring none.
        Run(0.3f);
        friend.TakeSounds();
        Run(1);
        Assert.Empty(friend.TakeSounds());

        // The player hears the friend.
        var encoder = VoiceFormat.CreateEncoder();
        float[] sung = new float[VoiceFormat.SamplesPerPacket];
        byte[] written = new byte[VoiceFormat.LongestPacket];
        // Runs on across the packets, so that the friend's note has no breaks at their edges.
        int at = 0;
        void SingOn()
        {
            Sing(sung, ref at);
            // The range makes a new array of just the encoded length, so the next round can
            // overwrite the buffer without changing this packet.
            friend.Speak(written[..encoder.Encode(sung, sung.Length, written, written.Length)]);
        }
        // The condition itself sends a packet at each check, so the friend speaks for as long as
        // the test waits.
        Until(() =>
        {
            SingOn();
            return ear.Heard > 0.2f && Voice.GetParticipants()![friend.Uuid].SpeechDetected;
        }, what: "the friend's voice");
        Voice.MuteOtherUser(friend.Uuid);
        // The friend keeps on singing here. Silence therefore comes from the muting and not from a
        // lack of packets.
        Until(() =>
        {
            SingOn();
            return ear.Heard < 0.01f;
        }, what: "silence");

        UI_Window_VoiceChat.OpenWindow();
        Until(() => CoreWindowManager.GetWindow<UI_Window_VoiceChat>().OrNull() is { IsOpen: true });
        Until(() => Objects.All<UI_VoiceChatMember>().Count(row => row.SceneObject.Active) == 2, what: "two rows");
        var button = Objects.All<UI_VoiceChatMember>().First(row => row.Participant.ParticipantId == friend.Uuid).GetInChildren<TamselButton>()!;
        // IsOn stands for "muted": the friend was muted above, and the click takes that back.
        Assert.True(button.OrNull() is { IsOn: true, Interactable: true });
        button.SimulateClick();
        Assert.False(button.IsOn);
        // Nobody can hear a blocked player, whatever the button is set to.
        RelationshipManager.BlockUser(friend.Uuid).FireAndForget();
        Until(() => button.OrNull() is { IsOn: true, Interactable: false }, what: "the sign that the blocked player is silent");
        // Blocking brings up a message, which has to be closed before the button of the call
        // window is pressed.
        Press("UI_Window_OkPopup/OkButton");
        Press("UI_Window_VoiceChat/LeaveButton");
        Until(() => friend.Knows(VoiceSignalKind.Left) && !Voice.onCall);
        Until(() => !Objects.All<UI_VoiceChatMember>().Exists(row => row.SceneObject.Active), what: "no rows");
    }

    /// <summary>
    /// Loses the connection twice. The first time the friend comes back and the call has to last;
    /// the second time the player stays alone and the call has to end by itself.
    /// </summary>
    [Fact]
    public void A_call_goes_on_after_a_lost_connection_unless_nobody_comes_back()
    {
        Arrive();
        using var friend = Call();
        Voice.SendInviteToChannel(friend.Uuid, "Friend");
        string channel = Expect(friend, EChatMessage.INVITE).Channel;
        friend.LogIn();
        friend.Join(channel);
        Until(() => Voice.GetParticipants() is { Count: 2 }, what: "both in the call");

        ContinueServer();
        Until(() => !Voice.onCall, what: "the loss");
        Until(() => Voice.onCall && Voice.GetParticipants() is { Count: 1 }, what: "the player in the call again");
        // Makes a new link for the same account and logs it in anew, in place of the first
        // friend's link.
        using var again = Call();
        again.LogIn();
        Until(() =>
        {
            // Asks again every half second until the game counts two, so one Join that comes to
            // nothing doesn't fail the test.
            again.Join(channel);
            Run(0.5f);
            return Voice.GetParticipants() is { Count: 2 };
        }, what: "both in the call again");
        // Compare the end of this test, where a player who stays alone is out of the call within
        // 20 seconds. With the friend back, the call must still stand after 16.
        Run(16);
        Assert.True(Voice.onCall);

        ContinueServer();
        Until(() => !Voice.onCall, what: "the second loss");
        Until(() => Voice.onCall, what: "the player in the call again");
        Until(() => !Voice.onCall, 20, "the end without the friend");
    }

    /// <summary>After a day, the call service refuses the token that the game got at its login.</summary>
    [Fact]
    public void A_game_that_has_been_open_for_days_can_call_after_a_lost_link()
    {
        Arrive();
        using var friend = Call();
        // The server closes the link after a message that is too long. The game connects again a second later.
        NetworkManager.SendVoiceChatServiceRequest(new PersistentServiceRequest { cmd = new string('x', 70_000) });
        Until(static () => !NetworkManager.VoiceChatServiceConnection!.IsConnected, what: "the loss of the link");
        // The condition spoils the stored token again at each check, so the game can't come back
        // with the one it had.
        Until(static () =>
        {
            // Other requests would renew it meanwhile.
            NetworkManager.autoLoginAuthToken = "run out";
            return NetworkManager.VoiceChatServiceConnection!.IsConnected;
        }, what: "the link");
        Run(2);
        // A connected link alone proves little. That the invitation reaches the friend shows that
        // the service accepts the game's requests again.
        Voice.SendInviteToChannel(friend.Uuid, "Friend");
        Expect(friend, EChatMessage.INVITE);
    }

    /// <summary>
    /// The friend begins the call, brings in another player and then the game. After the server's
    /// end the one who began it stays away, and the other two must still find each other in the
    /// same channel.
    /// </summary>
    [Fact]
    public void Two_players_go_on_with_a_call_when_the_one_who_began_it_ends_the_server()
    {
        Arrive();
        using var friend = Call();
        using var other = Call(SeedAccounts.New);
        // The name starts with the uuid of the player who begins the call. That player joins
        // without an invitation; the others are let in after a call.add.
        string channel = $"{friend.Uuid}=evening";
        friend.LogIn();
        friend.Join(channel);
        friend.Ask(new { cmd = "call.add", attendee = other.Uuid });
        Until(() => friend.Last("call.add") is not null);
        other.LogIn();
        other.Join(channel);
        // The service takes one invitation in two seconds.
        Run(3);
        Invite(friend, channel);
        Press("UI_Window_YesNoPopup/YesButton");
        Expect(friend, EChatMessage.CANJOIN);
        friend.Write(Me, channel, EChatMessage.CANJOINYES);
        Until(() => Voice.GetParticipants() is { Count: 3 }, what: "three in the call");

        ContinueServer();
        Until(() => !Voice.onCall, what: "the loss");
        UntilReturned();
        // The same account as the third player's. With the game itself this makes the two that are
        // expected below, without the friend.
        using var again = Call(SeedAccounts.New);
        again.LogIn();
        again.Join(channel);
        Until(() => Voice.GetParticipants() is { Count: 2 }, what: "both in the call again");
        Run(16);
        Assert.True(Voice.onCall);
    }

    /// <summary>
    /// Here the friend calls and the game picks up: Yes sends CANJOIN, the friend's CANJOINYES lets
    /// the game in, and ACCEPTED tells the friend that it is there.
    /// </summary>
    [Fact]
    public void A_player_picks_up_and_the_service_can_end_the_call()
    {
        Arrive();
        using var friend = Call();
        string channel = $"{friend.Uuid}=evening";
        friend.LogIn();
        friend.Join(channel);
        Invite(friend, channel);
        Press("UI_Window_YesNoPopup/YesButton");
        Expect(friend, EChatMessage.CANJOIN);
        friend.Write(Me, channel, EChatMessage.CANJOINYES);
        Expect(friend, EChatMessage.ACCEPTED);
        Until(() => Voice.GetParticipants() is { Count: 2 }, what: "both in the call");
        // The order counts: the friend joined first, the game second.
        Assert.Equal([friend.Uuid, Me], Await(VoiceChatSrvHandler.RequestCallAttendees())!.Attendees);

        // A second invitation from a call that the player is already in is answered with
        // ALREADYINGROUP.
        Invite(friend, channel);
        Expect(friend, EChatMessage.ALREADYINGROUP);
        // Leaves through a request to the service and not through the voice manager, so the
        // manager has to notice by itself that its call is over. The new call after it shows that
        // nothing of the old one stands in the way.
        Assert.True(Await(VoiceChatSrvHandler.RequestLeaveCall())!.Success);
        Until(() => !Voice.onCall);
        Voice.CreateVoiceChatGroup();
        Until(() => Voice.GetParticipants() is { Count: 1 }, what: "a new call");
    }

    [Fact]
    public void A_refusal_concerns_only_the_one_who_refuses()
    {
        Arrive();
        using var friend = Call();
        Voice.CreateVoiceChatGroup();
        Until(static () => Voice.GetParticipants() is { Count: 1 }, what: "a call");
        // Starts both requests before either is answered. WhenAll keeps the order of its tasks, so
        // the refusal must come first in the result and the consent second. A missing answer would
        // be null and not false, and would fail as well.
        var answers = Await(Task.WhenAll(VoiceChatSrvHandler.RequestAddPlayer("nobody"), VoiceChatSrvHandler.RequestAddPlayer(friend.Uuid)));
        Assert.Equal([false, true], answers.Select(static answer => answer?.Success));
    }

    [Fact]
    public void A_player_can_pick_up_while_the_line_stands_still()
    {
        using var line = new SlowLink(Server.Address.Game, TimeSpan.Zero, ServerTime);
        // The game's port is replaced just while the player arrives, so the connection opened
        // there runs through the line that the test can hold. The address is set back before the
        // friend is called.
        ServerAddress.Current = Server.Address with { Game = line.Port };
        Arrive();
        ServerAddress.Current = Server.Address;
        using var friend = Call();
        string channel = $"{friend.Uuid}=evening";
        friend.LogIn();
        friend.Join(channel);
        Invite(friend, channel);
        Until(static () => CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().OrNull() is { IsOpen: true }, what: "the question");
        line.IsHeld = true;
        Press("UI_Window_YesNoPopup/YesButton");
        // The Yes is given while the line is held and has to outlast these 12 seconds: CANJOIN is
        // expected once the line moves again.
        Run(12);
        line.IsHeld = false;
        Expect(friend, EChatMessage.CANJOIN);
        friend.Write(Me, channel, EChatMessage.CANJOINYES);
        Until(static () => Voice.GetParticipants() is { Count: 2 }, what: "both in the call");
    }

    [Fact]
    public void Whoever_picks_up_without_a_connection_does_not_read_that_the_call_is_over()
    {
        Arrive();
        using var friend = Call();
        // The friend hasn't joined this channel. The question appears all the same, since it needs
        // the service's consent and the INVITE, not a running call.
        Invite(friend, "evening");
        Until(static () => CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().OrNull() is { IsOpen: true }, what: "the question");
        LoseConnection();
        Press("UI_Window_YesNoPopup/YesButton");
        Until(static () => Objects.All<KxTextLabel>().Exists(static label => label.Text.Contains("The call did not come through.")));
    }

    /// <summary>
    /// Calling somebody whose question is still open counts as a Yes. The friend gets CANJOIN and
    /// no INVITE, the question closes, and no second message may follow.
    /// </summary>
    [Fact]
    public void Calling_back_answers_the_open_question()
    {
        Arrive();
        using var friend = Call();
        Invite(friend, "evening");
        Until(() => CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().OrNull() is { IsOpen: true }, what: "the question");
        Voice.SendInviteToChannel(friend.Uuid, "Friend");
        Expect(friend, EChatMessage.CANJOIN);
        Until(() => !CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_YesNoPopup)), what: "the end of the question");
        Run(1);
        Assert.Null(friend.Read());
    }

    /// <summary>One of the two goes to the other, whichever of them sits here.</summary>
    [Theory]
    [InlineData(SeedAccounts.Ready, SeedAccounts.Friend)]
    [InlineData(SeedAccounts.Friend, SeedAccounts.Ready)]
    public void Two_players_who_call_each_other_meet_in_one_call(string here, string there)
    {
        // Goes through the login window, because the test has to choose which of the two accounts
        // sits here.
        Scenes.Load("Splash");
        UntilMainMenu();
        LogInByWindow(here);
        UntilIn(Island);
        using var friend = Call(there);
        string channel = $"{friend.Uuid}=evening";
        friend.LogIn();
        friend.Join(channel);
        // Doesn't use Invite, which would send the INVITE at once. The game's own call has to go
        // out between the service's consent and the friend's INVITE, so that the two calls cross.
        friend.Ask(new { cmd = "call.add", attendee = Me });
        Until(() => friend.Last("call.add") is not null);
        Voice.SendInviteToChannel(friend.Uuid, "Friend");
        string called = Expect(friend, EChatMessage.INVITE).Channel;
        friend.Write(Me, channel, EChatMessage.INVITE);
        // The player whose uuid comes first in ordinal order gives up the own call and goes to the
        // other's. With "a" here and "b" there, the game sends CANJOIN; the other way round the
        // friend goes to the game's channel. The two sets of data swap the accounts, so both
        // branches run.
        if (string.CompareOrdinal(Me, friend.Uuid) < 0)
        {
            Expect(friend, EChatMessage.CANJOIN);
            friend.Write(Me, channel, EChatMessage.CANJOINYES);
            Expect(friend, EChatMessage.ACCEPTED);
        }
        else
        {
            friend.Write(Me, called, EChatMessage.CANJOIN);
            Expect(friend, EChatMessage.CANJOINYES);
            friend.Join(called);
        }
        Until(() => Voice.GetParticipants() is { Count: 2 }, what: "both in the call");
        // Both have called, so neither needs to be asked.
        Assert.False(CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_YesNoPopup)));
    }

    /// <summary>
    /// A caller is in the call from the invitation on. With nobody else there, a refusal has to end
    /// it, and so does ringing without an answer.
    /// </summary>
    [Fact]
    public void Whoever_calls_in_vain_does_not_stay_in_the_call()
    {
        Arrive();
        using var friend = Call();
        Voice.SendInviteToChannel(friend.Uuid, "Friend");
        string channel = Expect(friend, EChatMessage.INVITE).Channel;
        friend.Write(Me, channel, EChatMessage.DECLINED);
        Until(() => !Voice.onCall, what: "the end after a refusal");

        // The same player can be called again after some seconds.
        Run(12);
        Voice.SendInviteToChannel(friend.Uuid, "Friend");
        Expect(friend, EChatMessage.INVITE);
        Assert.True(Voice.onCall);
        Until(() => !Voice.onCall, 40, "the end without an answer");
    }

    /// <summary>The second one loses the connection. The third one's game says nothing.</summary>
    [Theory, InlineData("hangs up"), InlineData("is gone"), InlineData("is silent")]
    public void The_question_ends_when_the_caller_gives_up(string how)
    {
        Arrive();
        using var friend = Call();
        string channel = $"{friend.Uuid}=evening";
        friend.LogIn();
        friend.Join(channel);
        // This window comes first, so the question has to wait in the queue until it is closed.
        CoreWindowManager.QueueOkWindow("Something else first.");
        Until(static () => CoreWindowManager.GetWindow<UI_Window_OkPopup>().OrNull() is { IsOpen: true }, what: "a message");
        Invite(friend, channel);
        Run(1);
        Assert.False(CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_YesNoPopup)));
        Press("UI_Window_OkPopup/OkButton");
        Until(static () => CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().OrNull() is { IsOpen: true }, what: "the question");
        // With "is silent" neither branch runs: the friend stays connected and sends nothing.
        if (how == "hangs up")
            friend.Send(new VoiceSignal(VoiceSignalKind.Leave) { Channel = channel });
        else if (how == "is gone")
            friend.Dispose();
        // Hanging up and a lost link must close the question within 3 seconds. A silent caller
        // gives no sign, so the question stays until the ringing has run its time, and the limit
        // is 35.
        Until(static () => !CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_YesNoPopup)), how == "is silent" ? 35 : 3,
            "the end of the question");
        Until(static () => NotificationManager.instance!.loggedNotifications.Any(static note => note.Text == "Friend has hung up."),
            what: "the note");
        Run(1);
        // After "is gone" the friend is already disposed here. Caller has to allow this Read, and
        // a second Dispose at the end of the test.
        Assert.Null(friend.Read());
        Assert.False(Voice.onCall);
    }

    /// <summary>
    /// First the game hangs up and the friend's late answer must be turned down. Then the friend
    /// calls and hangs up, and the game must leave. In the second half the step picks the moment:
    /// before the friend's CANJOINYES, or after both are in the call.
    /// </summary>
    [Theory, InlineData(EChatMessage.CANJOIN), InlineData(EChatMessage.ACCEPTED)]
    public void Whoever_hangs_up_while_the_other_one_picks_up_leaves_nobody_in_the_call(EChatMessage step)
    {
        Arrive();
        using var friend = Call();
        Voice.SendInviteToChannel(friend.Uuid, "Friend");
        string channel = Expect(friend, EChatMessage.INVITE).Channel;
        Voice.LeaveVoiceChatGroup();
        // Reads the notice of the hanging up. Left unread, it would pass below for the reply to
        // the late answer.
        Expect(friend, EChatMessage.CANJOINNO_CHANNELCLOSED);
        friend.Write(Me, channel, step);
        Expect(friend, EChatMessage.CANJOINNO_CHANNELCLOSED);

        // And the other way round: the caller's answer was already on its way.
        Run(2);
        channel = $"{friend.Uuid}=evening";
        friend.LogIn();
        friend.Join(channel);
        Invite(friend, channel);
        Press("UI_Window_YesNoPopup/YesButton");
        Expect(friend, EChatMessage.CANJOIN);
        if (step == EChatMessage.CANJOIN)
            friend.Send(new VoiceSignal(VoiceSignalKind.Leave) { Channel = channel });
        friend.Write(Me, channel, EChatMessage.CANJOINYES);
        if (step == EChatMessage.ACCEPTED)
        {
            Until(static () => Voice.GetParticipants() is { Count: 2 }, what: "both in the call");
            friend.Send(new VoiceSignal(VoiceSignalKind.Leave) { Channel = channel });
            friend.Write(Me, channel, EChatMessage.CANJOINNO_CHANNELCLOSED);
        }
        Until(static () => Objects.All<KxTextLabel>().Exists(static label => label.Text == "This call is over."), what: "the reason");
        Until(static () => !Voice.onCall, what: "the end of the call");
    }

    /// <summary>Each call rings for half a minute.</summary>
    [Fact]
    public void Whoever_refused_can_be_called_again_into_a_call_and_has_time_to_answer()
    {
        Arrive();
        using var friend = Call();
        var pebble = Other("Pebble").User!;
        // This resident picks up and keeps the call alive, so the friend's refusal doesn't end it
        // as it would end a call with nobody else in it.
        Voice.SendInviteToChannel(pebble.UUID, pebble.Name);
        Until(static () => Voice.GetParticipants() is { Count: 2 }, what: "a call");
        Voice.SendInviteToChannel(friend.Uuid, "Friend");
        friend.Write(Me, Expect(friend, EChatMessage.INVITE).Channel, EChatMessage.DECLINED);
        Run(13);
        Voice.SendInviteToChannel(friend.Uuid, "Friend");
        Expect(friend, EChatMessage.INVITE);
        // Measured from the second invitation. If the time of the first call, 13 seconds older,
        // still ran, the message would come after about 17 seconds instead of 30 and fail the
        // check against 29.
        double start = Clock.UnscaledTime;
        Until(static () => Objects.All<KxTextLabel>().Exists(static label => label.Text.Contains("Friend doesn't answer")), 40);
        Assert.True(Clock.UnscaledTime - start > 29);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_call_rings_after_a_game_and_only_once(bool callsBack)
    {
        Arrive();
        using var friend = Call();
        var game = new BusyHold();
        // While this is held, invitations don't open the question. They leave a single note,
        // though the friend calls twice.
        game.Take();
        foreach (string channel in new[] { "first", "second" })
        {
            Invite(friend, channel);
            Run(1);
            Assert.False(CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_YesNoPopup)));
        }
        Assert.Single(NotificationManager.instance!.loggedNotifications, static note => note.Text == "Friend would like to talk to you.");
        // Calling back during the hold answers the waiting invitation, so no Yes is needed after
        // the release.
        if (callsBack)
            Voice.SendInviteToChannel(friend.Uuid, "Friend");
        game.Release();
        if (!callsBack)
            Press("UI_Window_YesNoPopup/YesButton");
        // The later invitation replaces the earlier one. No question for "first" may come up
        // afterwards, either.
        Assert.Equal("second", Expect(friend, EChatMessage.CANJOIN).Channel);
        Run(1);
        Assert.False(CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_YesNoPopup)));
    }

    [Fact]
    public void Whoever_talks_with_others_is_not_away()
    {
        Arrive();
        SingIntoMicrophone();
        // Keeps the first source, since the new one calls it. Reading Microphone.Source inside the
        // function would make it call itself.
        var note = Microphone.Source!;
        Microphone.Source = into =>
        {
            int count = note(into);
            // Silences every other second: at 7.3 the note is heard, at 8.1 it isn't. The count
            // stays the same, so the sound keeps its pace while the speech gets pauses.
            if ((int)Clock.UnscaledTime % 2 == 0)
                into.Clear();
            return count;
        };
        var pebble = Other("Pebble").User!;
        Voice.SendInviteToChannel(pebble.UUID, pebble.Name);
        Until(() => Voice.GetParticipants() is { Count: 2 }, what: "the call");
        var keepAlive = KeepAlive.instance!;
        keepAlive.RequestKeepAlive();
        (keepAlive.SEND_INTERVAL_SEC, keepAlive.WARNING_INTERVAL_SEC) = (4, 7);
        // The microphone has a thread of its own. Frames without pauses would leave it too little time.
        double end = Clock.UnscaledTime + 12;
        // These 12 seconds are longer than the warning interval of 7, so the warning would be out
        // by now if talking didn't count as being there.
        Until(() => Clock.UnscaledTime > end);
        Assert.False(CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_OkPopup)));
        // Starts a new call with nobody else in it. The microphone still sings, but without
        // company that no longer holds the warning back.
        Voice.CreateVoiceChatGroup();
        Until(() => CoreWindowManager.GetWindow<UI_Window_OkPopup>().OrNull() is { IsOpen: true }, 15, "the warning");
    }

    [Fact]
    public void A_resident_picks_up_and_hums()
    {
        Arrive();
        var pebble = Other("Pebble").User!;
        Voice.SendInviteToChannel(pebble.UUID, pebble.Name);
        // While there is no call or the resident isn't in it yet, the value is null and the
        // pattern doesn't match, so the wait goes on.
        Until(() => Voice.GetParticipants()?.GetValueOrDefault(pebble.UUID) is { SpeechDetected: true, AudioEnergy: > 0.05 }, what: "humming");
        Voice.LeaveVoiceChatGroup();
        Until(() => !Voice.onCall);
    }

    /// <summary>
    /// The test gives the microphone no source, so the game can just listen. Its own row has to
    /// show that before anybody else is in the call, and a friend who joins later has to learn it
    /// too.
    /// </summary>
    [Fact]
    public void Both_see_who_has_no_microphone()
    {
        Arrive();
        using var friend = Call();
        UI_Window_VoiceChat.OpenWindow();
        Until(() => CoreWindowManager.GetWindow<UI_Window_VoiceChat>().OrNull() is { IsOpen: true });
        Voice.SendInviteToChannel(friend.Uuid, "Friend");
        string channel = Expect(friend, EChatMessage.INVITE).Channel;
        friend.Write(Me, channel, EChatMessage.CANJOIN);
        Expect(friend, EChatMessage.CANJOINYES);
        Until(() => Voice.GetParticipants() is { Count: 1 } alone && alone[Me].OnlyListens, what: "the player to know");
        // The list pattern matches exactly one row, so the check also fails while there is none.
        Until(() => Rows() is [var own] && IsCrossed(own), what: "the player's crossed microphone");
        friend.LogIn();
        friend.Join(channel);
        Until(() => friend.Knows(VoiceSignalKind.OnlyListens), what: "the friend to hear of it");

        Until(() => Rows().Count == 2, what: "two rows");
        var row = Rows().Single(static row => !row.Participant.IsSelf);
        Assert.False(IsCrossed(row));
        // The friend's row isn't crossed until the friend's own signal says so.
        friend.Send(new VoiceSignal(VoiceSignalKind.OnlyListens) { Channel = channel });
        Until(() => IsCrossed(row), what: "the friend's crossed microphone");

        static List<UI_VoiceChatMember> Rows() => Objects.All<UI_VoiceChatMember>().FindAll(static row => row.SceneObject.Active);
        static bool IsCrossed(UI_VoiceChatMember row) => row.Transform.FindChildByName("Off")!.SceneObject.Active;
    }

    /// <summary>
    /// Tries one way in after another, each without the step that would allow it. The stranger even
    /// knows the real name of the channel, so the name alone must not open it.
    /// </summary>
    [Fact]
    public void Strangers_cannot_listen_or_open_the_player_s_microphone()
    {
        Arrive();
        Voice.CreateVoiceChatGroup();
        Until(() => Voice.GetParticipants() is { Count: 1 });
        string channel = Voice.currentChannelId!.Name;
        using var stranger = Call();

        // Nobody has invited the stranger, whatever the stranger writes.
        stranger.Write(Me, channel, EChatMessage.CANJOIN);
        Expect(stranger, EChatMessage.CANJOINNO_CHANNELCLOSED);
        stranger.LogIn();
        stranger.Join(channel);
        Until(() => stranger.Knows(VoiceSignalKind.Refused));
        // The stranger can't end it, either.
        stranger.Write(Me, channel, EChatMessage.CANJOINNO_CHANNELCLOSED);
        Run(1);
        Assert.True(Voice.onCall);
        Voice.LeaveVoiceChatGroup();
        Until(() => !Voice.onCall);

        // The player hasn't accepted an invitation.
        string own = $"{stranger.Uuid}=trap";
        stranger.Join(own);
        // The game lets itself into a call by CANJOINYES after its player has said Yes. No
        // question was answered here, so the message must do nothing.
        stranger.Write(Me, own, EChatMessage.CANJOINYES);
        // Invitations need the service's consent, and it asks the player's settings.
        stranger.Write(Me, own, EChatMessage.INVITE);
        // The setting is sent without waiting for it, so the second below lets it reach the
        // service before call.add is asked.
        GameSettingsManager.instance!.UpdatePrivacySettings(PrivacySetting.PrivacyLevel.FollowsOnly).FireAndForget();
        Run(1);
        stranger.Ask(new { cmd = "call.add", attendee = Me });
        Until(() => stranger.Last("call.add") is not null);
        Assert.Equal("not_allowed", (string?)stranger.Last("call.add")!["error"]);
        Run(1);
        Assert.False(Voice.onCall);
        Assert.False(CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_YesNoPopup)));

        // Nobody can speak in the player's name.
        using var liar = Call(SeedAccounts.New);
        // The token bears the player's uuid and not that of the account that made the link, so the
        // link must be cut.
        liar.LogIn(liar.Token("", Me));
        Until(() => liar.IsCutOff);
    }

    [Fact]
    public void Nobody_listens_with_a_key_from_before_the_new_password()
    {
        StartGame();
        using var thief = Call();
        // Call has already fetched its token, so the login below uses one that has been revoked
        // since.
        OnServer(() => Part<Tokens>().Revoke(thief.Uuid));
        thief.LogIn();
        Until(() => thief.IsCutOff);
        Assert.False(thief.Knows(VoiceSignalKind.Login));
    }

    /// <summary>
    /// Works on the server's VoiceCalls directly, without links, so that joining can be repeated
    /// quickly.
    /// </summary>
    [Fact]
    public void Nobody_gets_the_number_of_somebody_else_by_coming_again_and_again()
    {
        StartGame();
        string[] ids = OnServer(() => new[] { "Ready", "Friend" }.Select(name => Part<People>().FindByName(name)!).ToArray());
        var calls = Part<VoiceCalls>();
        VoiceMember host = new(ids[0], "Ready", null), guest = new(ids[1], "Friend", null);
        string channel = $"{ids[0]}=evening";
        OnServer(() =>
        {
            Assert.True(calls.Join(host, channel));
            // Null means that nothing speaks against the invitation. It has to come before the
            // guest's Join, and after the host's.
            Assert.Null(calls.TryInvite(ids[0], ids[1]));
            for (int i = 0; i < 300; i++)
            {
                // The guest joins again without leaving in between. The host's number has to stay
                // the host's own through all the rounds.
                Assert.True(calls.Join(guest, channel));
                Assert.NotEqual(host.Number, guest.Number);
            }
        });
    }

    [Fact]
    public void A_friend_who_was_gone_at_the_yes_can_be_called_later()
    {
        Arrive();
        using var friend = Call();
        Invite(friend, "evening");
        Press("UI_Window_YesNoPopup/YesButton");
        Expect(friend, EChatMessage.CANJOIN); // and nobody answers
        Run(11);
        // After 11 seconds the game must have given up its old Yes. The friend then gets a new
        // INVITE, not another CANJOIN as an answer to the old call.
        Voice.SendInviteToChannel(friend.Uuid, "Friend");
        Expect(friend, EChatMessage.INVITE);
    }

    [Fact]
    public void The_window_of_calls_stands_where_it_was_when_the_program_ended()
    {
        Arrive();
        // Adds 60 and later expects exactly 60, so the test relies on X being 0 at first.
        Body().LocalPosition += new Vector3(60, 0, 0);
        Restart();
        Arrive();
        Assert.Equal(60, Body().LocalPosition.X, 0.1f);

        Transform Body()
        {
            // Opens the window at each use, because the restart leaves the test without the one it
            // had.
            UI_Window_VoiceChat.OpenWindow();
            Until(static () => CoreWindowManager.GetWindow<UI_Window_VoiceChat>().OrNull() is { IsOpen: true });
            return CoreWindowManager.GetWindow<UI_Window_VoiceChat>()!.SceneObject.FindBelow("Body")!.Transform;
        }
    }

    [Theory]
    [InlineData(0)]
    [InlineData(10000)]
    public void The_window_of_calls_stays_at_its_side_when_the_game_gets_half_of_the_screen(float drag)
    {
        Arrive();
        UI_Window_VoiceChat.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_VoiceChat>().OrNull() is { IsOpen: true });
        var window = CoreWindowManager.GetWindow<UI_Window_VoiceChat>()!;
        var area = (Rect)window.SceneObject.FindBelow("Area")!.Transform;
        var body = (Rect)window.SceneObject.FindBelow("Body")!.Transform;
        body.LocalPosition += new Vector3(drag, 0, 0);
        // A drag of 10000 goes far beyond the edge, and the clamping brings the window back to the
        // right side. With 0 it stays at the left.
        window.GetInChildren<UI_ChatPositionDragger>()!.ClampPosition(instant: true);
        var place = area.AreaOf(body);
        Screen.SetSize(1024, 1040, fullScreen: false);
        Frames(3);
        Assert.Equal(0, Distance(), 0.5f);
        window.Close();
        Until(() => window.CurrentState == UI_Window.WindowState.Closed);
        // The size changes back while the window is closed, so opening it has to find the place
        // again, on the same side and within 1 of the old centre.
        Screen.SetSize(1280, 720, fullScreen: false);
        Frames(3);
        UI_Window_VoiceChat.OpenWindow();
        Until(() => window.IsOpen);
        Assert.Equal(0, Distance(), 0.5f);
        Assert.InRange(Vector2.Distance(place.Center, area.AreaOf(body).Center), 0, 1);

        // The gap between the window and the edge it belongs to; 0 means that they touch.
        float Distance() => drag > 0 ? area.Area.Right - area.AreaOf(body).Right : area.AreaOf(body).Left - area.Area.Left;
    }

    /// <summary>
    /// Uses nothing but Enter after the first selection. Once the call has begun, the selection has
    /// to move on to the button that ends it, or the second Enter would do nothing for the player.
    /// </summary>
    [Fact]
    public void Keys_that_start_a_call_can_end_it()
    {
        Arrive();
        UI_Window_VoiceChat.OpenAndSelect();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_VoiceChat>().OrNull() is { IsOpen: true });
        Focus.SelectByKeys(CoreWindowManager.GetWindow<UI_Window_VoiceChat>()!.SceneObject.FindBelow("StartButton")!);
        Press(Key.Enter);
        Until(static () => Voice.onCall, what: "the call");
        Run(0.5f);
        Assert.Equal("LeaveButton", Focus.Selected.OrNull()?.Name);
        Press(Key.Enter);
        Until(static () => !Voice.onCall, what: "the end of the call");
    }

    [Fact]
    public void Players_hear_each_other_again_when_one_unblocks_the_other_during_a_call()
    {
        Arrive();
        using var friend = Call();
        SingIntoMicrophone();
        RelationshipManager.BlockUser(friend.Uuid).FireAndForget();
        Until(static () => RelationshipManager.instance!.Blocks.Count == 1, what: "the block");
        Voice.SendInviteToChannel(friend.Uuid, "Friend");
        string channel = Expect(friend, EChatMessage.INVITE).Channel;
        friend.Write(Me, channel, EChatMessage.CANJOIN);
        Expect(friend, EChatMessage.CANJOINYES);
        friend.LogIn();
        friend.Join(channel);
        // A block doesn't keep the friend out of the call. It shows in the cross-muting, and the
        // game sends no sound.
        Until(() => Voice.GetParticipants()?.GetValueOrDefault(friend.Uuid) is { IsCrossMuted: true }, what: "the blocked friend in the call");
        Run(1);
        // Nothing was taken before, so this covers the whole time since the friend joined, with
        // the microphone singing throughout.
        Assert.Empty(friend.TakeSounds());

        RelationshipManager.UnblockUser(friend.Uuid).FireAndForget();
        // The friend doesn't join again: the sound has to start within the running call.
        Until(() => friend.TakeSounds().Length > 0, what: "the player's voice");
    }
}
