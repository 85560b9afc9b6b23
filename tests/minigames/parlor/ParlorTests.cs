/*
 * Checks the parlor's bets by playing against a running server, and the rules of its games by
 * calling them directly. In the played tests, EnterParlor joins and collects the server's answers
 * in a queue, Say sends words, and Hear takes the next answer of a given kind. Bet loads a game
 * and places a wager, and leaving settles whatever is still open. Other tests write bets into the
 * store or restart the server, to see that no likes are lost. The rest give the message and rule
 * classes fixed input, except the last, which plays many random rounds.
 */
namespace Tamsel.Parlor.Tests;

/// <summary>The server's side of the Moonlit Parlor, and the rules of its games.</summary>
public class ParlorTests : ItemsTest
{
    private const string Parlor = "55000";

    /// <summary>
    /// Filled by the listener in EnterParlor and emptied by Hear, in the order in which the answers
    /// come.
    /// </summary>
    private readonly Queue<XtReader> _answers = new();

    private static void Say(params string[] words) => MinigameXtHandler.SendMessage(words);

    /// <summary>Waits for an answer, and returns its fields.</summary>
    private string[] Hear(string command)
    {
        string[]? found = null;
        Until(() =>
        {
            // The first field is the command, and the rest is returned. Answers with another
            // command are dropped for good, but the loop stops at the first match, so several
            // answers of the same kind can be heard one after another.
            while (found is null && _answers.TryDequeue(out var answer))
                found = answer.Data[XtReader.FirstField..] is [var word, .. var fields] && word == command ? fields : null;
            return found is not null;
        }, what: command);
        return found!;
    }

    private void EnterParlor()
    {
        Enter();
        // The listener is added before the join, so that no early answer is missed.
        CoreMessageManager.AddListener<CasualGameCommand>(command => _answers.Enqueue(new XtReader(command.Data.Data, XtReader.FirstField)));
        MinigameXtHandler.RequestJoin(Parlor);
        Run(0.2f);
    }

    /// <summary>
    /// A wager counts only after a game was loaded, so both go together. The 100 is the highest
    /// wager, and the server must accept exactly the amount that was sent.
    /// </summary>
    private void Bet(int likes)
    {
        Say("loadGame", "1");
        Assert.Equal(["100", "0"], Hear("loadGame"));
        Say("placeWager", $"{likes}");
        Assert.Equal([$"{likes}"], Hear("wagerAccepted"));
    }

    [Fact]
    public void A_bet_is_paid_or_lost_once()
    {
        EnterParlor();
        int likes = Me.Likes;
        // No game is loaded yet, so this wager must cost nothing: after Bet, 20 likes are gone and
        // not 40.
        Say("placeWager", "20");
        Bet(20);
        Until(() => Me.Likes == likes - 20);
        // Neither a second bet nor an offer that nobody made counts.
        Say("placeWager", "20");
        Say("doubleUp", "0");
        // Before the round begins, the bet comes back.
        Say("leaveGame");
        // Leaving a second time must not pay the bet back twice.
        Say("leaveGame");
        Until(() => Me.Likes == likes);

        var seen = new HashSet<string>();
        // The dice are random, so rounds are played until both a win and a loss were seen, at most
        // 80.
        for (int round = 0; round < 80 && seen.Count < 2; round++)
        {
            Bet(5);
            Say("gameCommand", "requestRoll", "111111", "1");
            // The answer's first field says which response it is, and the second holds the sides
            // of the dice. The player's own come first, so the rest is cut off.
            string sides = Hear("gameResponse")[1][..QueensDuelRules.Dice];
            Say(["gameCommand", "requestCompare", .. Place(sides)]);
            // After the comparison is asked for, three answers follow in a fixed order, and &&
            // reads them from left to right. The third holds the result. In any other order the
            // result is empty, which fails the check after the loop.
            string result = Hear("gameResponse")[0] == "rollResults" && Hear("gameResponse")[0] == "opponentSelection" ? Hear("gameResponse")[1] : "";
            while (result == "tie")
            {
                Say("gameCommand", "requestTieRoll");
                // A tie is rolled again until it is decided. Field 4 of this answer says who won,
                // or that it is another tie.
                result = Hear("gameResponse")[4];
            }
            seen.Add(result);
            // A win that the player could still double is paid to whoever leaves.
            Say("leaveGame");
            Say("leaveGame");
            // The stake of 5 was already taken, so a win must pay back 10 to end 5 above the
            // start.
            likes += result == "win" ? 5 : -5;
            Until(() => Me.Likes == likes, what: result);
        }
        Assert.Equal(["lose", "win"], seen.Order());
    }

    [Fact]
    public void A_killed_server_still_knows_what_it_owes()
    {
        var store = Part<Store>();
        int Owed() => OnServer(() => store.First("SELECT likes FROM bets", static row => row.GetInt32(0)));
        // A bet was open when the server was killed.
        int before = OnServer(() =>
        {
            // The account that EnterParlor logs in with, so the open bet belongs to the player who
            // comes back.
            string player = Part<Accounts>().ByEmail(SeedAccounts.Ready)!.Uuid;
            store.Run("INSERT INTO bets (owner, likes) VALUES (?, ?)", player, 30);
            return Part<Goods>().CountOf(player, Goods.Likes);
        });
        EnterParlor();
        // Entering pays the 30 back and clears the debt, before any game is loaded.
        Assert.Equal((before + 30, 0), (Me.Likes, Owed()));
        Bet(20);
        // The bet is in the store as soon as it is accepted, so it would survive a sudden stop.
        Assert.Equal(20, Owed());
        Say("leaveGame");
        Until(() => Owed() == 0 && Me.Likes == before + 30);
    }

    /// <summary>One player's program runs the server for all who share a world, and that player may stop at any time.</summary>
    [Fact]
    public void A_round_that_ends_with_the_server_costs_nothing()
    {
        StartGame();
        var guest = Enter(SeedAccounts.Friend, session: 0);
        int before = Likes();
        guest.Send(XtCmd.MinigameJoin, Parlor);
        guest.Send(XtCmd.MinigameMessage, "loadGame", "1");
        guest.Send(XtCmd.MinigameMessage, "placeWager", "20");
        // The roll begins the round. From here on, leaving would no longer simply return the bet,
        // but the end of the server has to.
        guest.Send(XtCmd.MinigameMessage, "gameCommand", "requestRoll", "111111", "1");
        Until(() => guest.Take(XtCmd.MinigameMessage)?.ReadString() == "gameResponse", what: "the dice");
        Assert.Equal(before - 20, Likes());
        ContinueServer();
        // The likes are counted after the player has come back to the continued server.
        Enter(SeedAccounts.Friend, session: 0);
        Assert.Equal(before, Likes());

        int Likes() => OnServer("Friend", player => Part<Goods>().CountOf(player.Uuid, Goods.Likes));
    }

    [Fact]
    public void What_the_parlor_writes_can_be_read_again()
    {
        // One answer of each shape, with the values it carries set, so that a field that is lost
        // or read in the wrong order changes the text that Members makes.
        ParlorGameCommand[] answers =
        [
            new(ParlorCommands.LoadGame) { MaxWager = 100, AdditionalParameters = [2, 4, 3] },
            new(ParlorCommands.WagerAccepted) { AcceptedWager = 20 },
            new(ParlorCommands.DoubleUpResults) { DoubleUpAccepted = true },
            new(ParlorCommands.MultiplierResults) { MultiplierResults = 3 },
            new(ParlorCommands.GameResponse, ParlorCommands.TieResponse) { TieRowIndex = 1, PlayerValue = 2, OpponentValue = 3, TieTally = "win" },
            new(ParlorCommands.GameResponse, ParlorCommands.DealCardsResponse) { DealIndexes = [5, -1], DealerPlay = 4 },
            new(ParlorCommands.GameResponse, ParlorCommands.CompareResults) { GameResults = "tie" },
            new(ParlorCommands.GameResponse, ParlorCommands.DealerResponse) { DealerPlay = 2 },
            new(ParlorCommands.GameResponse, ParlorCommands.DrawResponse) { PlayerPlay = 1, DealerPlay = 2 },
            new(ParlorCommands.GameResponse, ParlorCommands.OpponentSelection) { Row0 = "0", Row1 = "1", Row2 = "2" },
            new(ParlorCommands.GameResponse, ParlorCommands.PlayerResponse) { PlayerPlay = 2 },
            new(ParlorCommands.GameResponse, ParlorCommands.RollResults) { RollResults = "123" },
        ];
        Assert.All(answers, static answer =>
        {
            var reader = Travel(answer);
            var read = new ParlorGameCommand(new ParlorGameMessage(reader));
            Assert.Equal(Members(answer), Members(read));
            // Nothing may be left over, or the writer would send more than the reader knows.
            Assert.False(reader.HasNext);
        });
        ParlorRequest[] requests =
            [new(ParlorCommands.PlaceWager, 30), new(ParlorCommands.LeaveGame), ParlorRequest.Play(ParlorCommands.RequestRoll, "110011", "1")];
        Assert.All(requests, static request => Assert.Equal(Members(request), Members(new ParlorRequest(Travel(request)))));

        // Wraps the message as it would arrive, with two fields in front, and starts reading
        // behind them.
        static XtReader Travel(ServerMessage message) =>
            new(["mm", "0", .. XtFrame.Write(XtCmd.MinigameMessage, message).Data], XtReader.FirstField);

        // Turns the message's own properties into text for comparing. Lists are joined by hand,
        // because their ToString wouldn't show what is in them, and strings are kept out of that,
        // since they are lists of characters too.
        static string Members(ServerMessage message) => string.Join(' ', message.GetType().GetProperties()
            .Where(member => member.DeclaringType == message.GetType() && member.PropertyType != typeof(ParlorGameMessage))
            .Select(member => member.GetValue(message) is System.Collections.IEnumerable list and not string ? string.Join(',', list.Cast<object>())
                : $"{member.GetValue(message)}"));
    }

    /// <summary>
    /// The cases show the limits: four cards, numbers from 0 to 5, none twice, and a dealer's play
    /// of 0 or 1. The -1 stands for a card that isn't shown, so it may come twice.
    /// </summary>
    [Theory]
    [InlineData(true, 1, 0, 5, -1, -1)]
    [InlineData(false, 2, 0, 5, -1, -1)]
    [InlineData(false, -1, 0, 5, -1, -1)]
    [InlineData(false, 1, 0, 6, -1, -1)]
    [InlineData(false, 1, 0, -2, -1, -1)]
    [InlineData(false, 1, 5, 5, -1, -1)]
    [InlineData(false, 1, 0, 5, -1)]
    public void A_deal_has_only_cards_of_the_game_and_each_once(bool isPossible, int dealerPlay, params int[] cards) =>
        Assert.Equal(isPossible, new ParlorGameCommand(ParlorCommands.GameResponse, ParlorCommands.DealCardsResponse)
        {
            DealIndexes = cards, DealerPlay = dealerPlay,
        }.IsPossibleDeal(4, 6, 2));

    /// <summary>Puts a character at each foot, and all swords above the first.</summary>
    private static string[] Place(string sides)
    {
        // Splits the dice by their number in the row, not by their side: swords under true,
        // characters under false.
        var dice = Enumerable.Range(0, sides.Length).ToLookup(die => QueensDuelRules.FaceOf(sides[die] - '0') == 0);
        // The empty strings make up for missing characters, so there are always three columns to
        // take.
        string[] columns = [.. dice[false].Take(3).Select(static die => $"{die}"), "", "", ""];
        // Swords can't stand without a character, so they are left out if there is none.
        if (columns[0].Length > 0)
            columns[0] += string.Concat(dice[true].Take(3));
        // Each column is filled up to four places with 9, which means no die, and turned around,
        // so that the foot comes last. With character 2 and swords 0 and 1, "201" becomes "2019"
        // and then "9102".
        return [.. columns.Take(3).Select(static column => new string([.. column.PadRight(4, '9').Reverse()]))];
    }

    /// <summary>
    /// Here the foot comes first. Without a character there, "9123" scores 0 in spite of its other
    /// dice, while an empty column still scores 3 from a tie side of 5.
    /// </summary>
    [Theory]
    [InlineData("9123", "624523", 0, 0)]
    [InlineData("0123", "522432", 0, 6)]
    [InlineData("0199", "243246", 4, 3)]
    [InlineData("9999", "243246", 5, 3)]
    public void A_column_is_as_strong_as_its_character_and_swords(string column, string sides, int tieSide, int score) =>
        Assert.Equal(score, QueensDuelRules.ScoreOf(column, [.. sides.Select(static side => side - '0')], tieSide));

    /// <summary>
    /// The refused cases, in order: die 0 lies in two columns, the sword is at the foot, the foot
    /// is empty, there is no die 7, and a column is too short.
    /// </summary>
    [Theory]
    [InlineData(true, "0199", "2999", "9999")]
    [InlineData(false, "0199", "0999", "9999")]
    [InlineData(false, "1099", "9999", "9999")]
    [InlineData(false, "9199", "9999", "9999")]
    [InlineData(false, "0799", "9999", "9999")]
    [InlineData(false, "0", "9999", "9999")]
    public void Nobody_can_lay_dice_where_they_do_not_belong(bool isAllowed, params string[] columns) =>
        Assert.Equal(isAllowed, QueensDuelRules.IsAllowed(columns, [5, 1, 2, 6, 3, 4]));

    /// <summary>
    /// The four numbers are what each bet pays. "234" has three dice of the first kind, so it pays
    /// 3 for three and 2 for at least two. "254" has just two of them and pays only the second bet.
    /// </summary>
    [Theory]
    [InlineData("234", 3, 2, 0, 0)]
    [InlineData("254", 0, 2, 0, 0)]
    [InlineData("156", 0, 0, 3, 2)]
    [InlineData("366", 0, 0, 0, 2)]
    public void Moths_and_flames_pay_for_two_or_three(string sides, params int[] multipliers) =>
        Assert.Equal(multipliers, Enumerable.Range(0, 4).Select(bet => MothsAndFlamesRules.MultiplierOf((MothsAndFlamesRules.EBetTypes)bet, sides)));

    [Theory]
    [InlineData(2, 1, 5, 5)]
    [InlineData(0, 1, 3, 3)]
    [InlineData(1, 6, 10, 0)]
    [InlineData(2, 12, 0, 4)]
    public void Cards_bring_crows_or_drive_them_away(int crows, int player, int dealer, int left)
    {
        int[] deck = [2, 4, 4, 2, 2];
        // A card is a number within the deck. TypeOf finds its type with the help of the deck, and
        // ValueOf says how many crows that type brings or drives away.
        int After(int card) => FourCrowsRules.ValueOf(FourCrowsRules.TypeOf(card, deck));
        Assert.Equal(left, FourCrowsRules.Count(crows, After(player), After(dealer)));
    }

    /// <summary>
    /// The sum alone doesn't decide: 7 + 1 against 4 + 4 is compared, but 4 + 4 against 3 + 5 leads
    /// to an offer, though all of these make 8.
    /// </summary>
    [Theory]
    [InlineData(new[] { 7, 1 }, new[] { 4, 4 }, MoonPhasesRules.ENextStep.Compare)]
    [InlineData(new[] { 7, 1 }, new[] { 3, 2 }, MoonPhasesRules.ENextStep.Stand)]
    [InlineData(new[] { 7, 2 }, new[] { 3, 5 }, MoonPhasesRules.ENextStep.Compare)]
    [InlineData(new[] { 4, 4 }, new[] { 3, 5 }, MoonPhasesRules.ENextStep.Offer)]
    [InlineData(new[] { 5, 3 }, new[] { 1, 4 }, MoonPhasesRules.ENextStep.Compare)]
    [InlineData(new[] { 3, 2 }, new[] { 2, 5 }, MoonPhasesRules.ENextStep.Offer)]
    public void A_third_moon_is_offered_only_if_it_can_help(int[] player, int[] dealer, MoonPhasesRules.ENextStep next) =>
        Assert.Equal(next, MoonPhasesRules.Decide(player, dealer));

    /// <summary>
    /// The expected number is a place in the hand and not a card. In the first case, 1 means the 4
    /// between 7 and 5, which equals the first card.
    /// </summary>
    [Theory]
    [InlineData(4, new[] { 7, 4, 5 }, 1)]
    [InlineData(1, new[] { 0, 2, 2 }, 1)]
    [InlineData(3, new[] { 6, 5, 4 }, 1)]
    [InlineData(1, new[] { 2, 1, 4 }, 2)]
    [InlineData(5, new[] { 5, 7, 6 }, 1)]
    public void The_house_looks_for_pairs_and_then_for_the_sum(int first, int[] hand, int chosen) =>
        Assert.Equal(chosen, MoonPhasesRules.GetDealerFirstPlay(first, hand));

    [Fact]
    public void Whoever_keeps_the_best_card_for_the_end_does_not_get_rich()
    {
        const int Rounds = 1000;
        int[] deck = [2, 4, 4, 2, 2];
        // The same deck is used here and in the round, so the test values cards just as the round
        // does.
        int ValueOf(int card) => FourCrowsRules.ValueOf(FourCrowsRules.TypeOf(card, deck));
        int paid = 0;
        for (int i = 0; i < Rounds; i++)
        {
            var round = new FourCrowsRound(deck);
            // The player's own cards come first in the deal.
            var hand = round.Play(ParlorCommands.RequestDeal, []).First().DealIndexes.Take(FourCrowsRules.HandSize).ToList();
            int crows = 0;
            while (round.Result == ParlorResult.Open)
            {
                // Plays from the middle of the sorted hand while more than two cards are left:
                // place 2 of four, place 1 of three. Of the last two it plays the higher, unless
                // the crows have already reached MostCrows, and then the lower.
                int place = hand.Count > 2 ? hand.Count / 2 : crows < FourCrowsRules.MostCrows ? 1 : 0;
                int card = hand.OrderBy(ValueOf).ElementAt(place);
                // The round wants the card's place in the hand, not its number, and answers with
                // the dealer's card. The hand must therefore lose its card after each play, or
                // later places would point to the wrong ones.
                string shown = round.Play(ParlorCommands.PlayerPlay, [$"{hand.IndexOf(card)}"]).First().GameResults;
                crows = FourCrowsRules.Count(crows, ValueOf(card), ValueOf(int.Parse(shown)));
                hand.Remove(card);
            }
            paid += round.Multiplier;
        }
        // The average paid for a bet of 1. The cards are random, so the range is wide: over 1000
        // rounds, between 750 and 1150 may be paid.
        Assert.InRange(paid / (double)Rounds, 0.75, 1.15);
    }
}
