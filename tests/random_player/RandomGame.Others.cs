using Tamsel.ChatVoice.Tests;
using Tamsel.Protocol;

namespace Tamsel.RandomPlayer.Tests;

// What others do: a friend, the server and the network.
internal sealed partial class RandomGame
{
    /// <summary>A gift of the season.</summary>
    private const string Loot = "30583", News = "4793";

    /// <summary>Lost connections are this far apart, in seconds.</summary>
    private const double BetweenLosses = 40;

    private Guest? _friend;
    private Caller? _caller;
    private Talker? _talker;
    private double _nextLoss;

    /// <summary>The date has changed, so nobody can log in: logins need the real one.</summary>
    private bool _isTomorrow;

    private bool CanMeet => !_isTomorrow && IsInWorld && NetworkManager.IsLoggedIn;

    /// <summary>The friend, in the same land. Null if the player can't meet anybody now.</summary>
    private Guest? MeetFriend()
    {
        if (!CanMeet)
            return null;
        if (_friend is null || _friend.Pump().Losses > 0)
            _friend = Enter(SeedAccounts.Friend);
        _friend.Received.Clear();
        if (OnServer("Friend", static player => player.Room?.LevelDefId) != RoomManager.instance!.CurrentLevelDefID)
            GoTo(_friend, RoomManager.instance.CurrentLevelDefID!);
        return _friend;
    }

    private void BeInvited(Random random)
    {
        if (MeetFriend() is not { } friend)
            return;
        friend.Send(XtCmd.GroupTeamCreate, PlayerQuests.LightOfYourOwn);
        friend.Send(XtCmd.GroupTeamAnnounce, "2", PlayerQuests.LightOfYourOwn);
        friend.Send(XtCmd.GroupTeamInvite, User.UUID);
        Run(random.Next(3));
        if (random.Next(2) == 0)
            Hand.Press("YesButton");
    }

    /// <summary>The party in which the player may be begins its quest, or loses its leader.</summary>
    private void BeBrought(Random random) =>
        MeetFriend()?.Send(random.Next(3) == 0 ? XtCmd.GroupTeamLeave : XtCmd.GroupTeamQuest, PlayerQuests.LightOfYourOwn);

    private void BeAskedForTrade(Random random)
    {
        if (MeetFriend() is not { } friend)
            return;
        friend.Send(XtCmd.TradeInitiate, User.UUID);
        Run(2 * random.NextSingle());
        if (random.Next(3) == 0)
            friend.Send(random.Next(2) == 0 ? XtCmd.TradeInitiateCancel : XtCmd.TradeExit);
        else if (random.Next(2) == 0)
            Hand.Press("AcceptButton");
    }

    private void BeCalled(Random random)
    {
        if (MeetFriend() is not { } friend)
            return;
        if (_caller is null)
        {
            var (_, account) = Authenticate(SeedAccounts.Friend, PasswordOf(SeedAccounts.Friend));
            _caller = new Caller(friend, (string)account["uuid"]!, (string)account["auth_token"]!);
            Until(() => _caller.IsReady, what: "the voice link");
        }
        _caller.Heard.Clear();
        _caller.Ask(new { cmd = "call.add", attendee = User.UUID });
        Run(0.5f);
        friend.Send(XtCmd.DirectGenericMessage, User.UUID,
            new TempChatMessage(User.UUID, "Friend", $"call{random.Next()}", EChatMessage.INVITE).Write());
        Run(2 * random.NextSingle());
        if (random.Next(2) == 0)
            Hand.Press("YesButton");
    }

    private void BeWrittenTo(Random random)
    {
        if (!CanMeet)
            return;
        _talker ??= Talk();
        _talker.Say("Hello", BeginTalk(_talker));
    }

    /// <summary>Does something on the server with this player, unless they are logged out.</summary>
    private void OnServerIfThere(Action<Player> work) => OnServer(() =>
    {
        if (UserManager.Me is { } me && Part<Players>().Find(me.UUID) is { } player)
            work(player);
    });

    private void GetGift(Random random) =>
        OnServerIfThere(player => Part<Gifts>().Give(player, Loot, random.Next(2) == 0 ? GiftFromType.SeasonPassTier : GiftFromType.Quest));

    private void GetLevel(Random random) => OnServerIfThere(player => Part<Experience>().Give(player, random.Next(100, 2000)));

    private void HearNews(Random random) => OnServerIfThere(static player => player.Send(XtCmd.Announcement, new SystemAnnouncementMessage(News)));

    /// <summary>The connection is lost, and the game repairs it.</summary>
    private void LoseLine(Random random)
    {
        if (IsLoading || _isTomorrow || !NetworkManager.IsLoggedIn || Clock.UnscaledTime < _nextLoss || Part<Players>().Find(User.UUID) is null)
            return;
        _nextLoss = Clock.UnscaledTime + BetweenLosses;
        LoseConnection();
    }

    /// <summary>The connections to the server stand still while the player goes on. What the player does then arrives late, or is lost.</summary>
    private void WaitForLine(Random random)
    {
        if (_isTomorrow || !NetworkManager.IsLoggedIn)
            return;
        Action<Random>[] deeds =
            [PressKey, PressButton, Fiddle, Fiddle, Fiddle, Walk, Use, Use, Answer, Write, Travel, Decorate, GoToGame, PlayGame, GetGift];
        float seconds = new[] { 3, 12, 25 }[random.Next(3)];
        double end = Clock.UnscaledTime + seconds;
        Tell($"for {seconds} s:");
        _lines.AreHeld = true;
        try
        {
            while (Clock.UnscaledTime < end)
            {
                if (!IsLoading && !IsFree && random.Next(2) == 0)
                    Close();
                var act = deeds[random.Next(deeds.Length)];
                Tell(act.Method.Name);
                act(random);
                Run(2 * random.NextSingle());
            }
        }
        finally
        {
            _lines.AreHeld = false;
            _nextLoss = Clock.UnscaledTime + BetweenLosses;
        }
        Tell("(the line goes on)");
    }

    private void SeeMidnight(Random random)
    {
        if (_isTomorrow || random.Next(3) > 0 || !NetworkManager.IsLoggedIn)
            return;
        _isTomorrow = true;
        SetDate(DateOnly.FromDateTime(DateTime.UtcNow).AddDays(1));
    }
}
