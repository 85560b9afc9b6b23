using Microsoft.Extensions.Hosting;
using Server;

namespace Tamsel.Server;

/// <summary>
/// Keeps the tables of the Moonlit Parlor, takes the bets and pays what players win. A bet is paid or lost once, also if the player
/// leaves in the middle of a round. Only a round that ends with the server costs nothing.
/// </summary>
[ServerPart]
internal sealed class Parlor
{
    /// <summary>
    /// How often in a row a player can risk a win for the double. Whoever plays Zezu Roriri perfectly wins 52 % of the rounds, so without a
    /// limit they would get more and more likes out of it.
    /// </summary>
    private const int MaxDoubles = 2;

    /// <summary>A player's place at a table.</summary>
    private sealed class Seat(ParlorTableFacts table)
    {
        public ParlorTableFacts Table { get; } = table;
        public ParlorRound? Round { get; set; }

        /// <summary>What the player gets for a win.</summary>
        public int Pot { get; set; }
        public int Doubles { get; set; }

        /// <summary>The player has done something in the round, and may know more than when placing the bet.</summary>
        public bool HasBegun { get; set; }
        public bool CanDouble => Round is { Result: ParlorResult.Won };

        /// <summary>What the player has at stake: a win that they could still double, or the bet.</summary>
        public int Stake => Round is null ? 0 : CanDouble ? Pot : Pot / 2;

        /// <summary>The stake as the store knows it. If the server ends, the next one gives it back.</summary>
        public int Stored { get; set; }
    }

    private readonly Dictionary<string, Seat> _seats = [];
    private readonly Turns _turns;
    private readonly WorldFacts _facts;
    private readonly Goods _goods;
    private readonly Store _store;
    private readonly CancellationToken _stopping;

    public Parlor(Turns turns, WorldFacts facts, Goods goods, Store store, Minigames games, Rooms rooms, Players players,
        IHostApplicationLifetime life)
    {
        (_turns, _facts, _goods, _store, _stopping) = (turns, facts, goods, store, life.ApplicationStopping);
        games.Received += Handle;
        rooms.Joined += StandUp;
        players.Left += StandUp;
        players.Came += PayBack;
    }

    private void Handle(Player player, Room room, string[] words)
    {
        if (!_facts.Parlors.TryGetValue(room.LevelDefId, out var parlor))
            return;
        var request = new ParlorRequest(new XtReader(words, 0));
        if (request.Command == ParlorCommands.LoadGame)
        {
            StandUp(player);
            if (parlor.ParlorGames.Find(table => table.ParlorGame == request.Value) is { } table && NewRound(table) is not null)
            {
                _seats[player.Uuid] = new Seat(table);
                Tell(player, new(ParlorCommands.LoadGame) { MaxWager = table.MaxBet, AdditionalParameters = [.. table.AdditionalParameters ?? []] });
            }
        }
        else if (request.Command == ParlorCommands.LeaveGame)
            StandUp(player);
        else if (_seats.TryGetValue(player.Uuid, out var seat))
        {
            // The player then gets back what the store still knows as a stake.
            _turns.IfTakenBack(() => _seats.Remove(player.Uuid));
            Play(player, seat, request);
            Keep(player, seat);
        }
    }

    private static void Tell(Player player, ParlorGameCommand command) => player.Send(XtCmd.MinigameMessage, command);

    private void Play(Player player, Seat seat, ParlorRequest request)
    {
        switch (request.Command)
        {
            case ParlorCommands.PlaceWager when seat.Round is null:
                Bet(player, seat, request.Value);
                break;
            case ParlorCommands.DoubleUp when seat.CanDouble:
                Double(player, seat, wants: request.Value == 1);
                break;
            case ParlorCommands.GameCommand when seat.Round is { Result: ParlorResult.Open } round:
                seat.HasBegun = true;
                foreach (var reply in round.Play(request.Move, request.Fields))
                    Tell(player, reply);
                Settle(player, seat, round);
                break;
        }
    }

    private void Bet(Player player, Seat seat, int wanted)
    {
        int bet = Math.Min(Math.Min(wanted, seat.Table.MaxBet), _goods.CountOf(player.Uuid, Goods.Likes));
        if (bet <= 0)
            return;
        _goods.Take(player, Goods.Likes, bet);
        (seat.Round, seat.Pot, seat.Doubles, seat.HasBegun) = (NewRound(seat.Table), 2 * bet, 0, false);
        Tell(player, new(ParlorCommands.WagerAccepted) { AcceptedWager = bet });
    }

    private void Double(Player player, Seat seat, bool wants)
    {
        bool doubles = wants && seat.Doubles < MaxDoubles;
        if (doubles)
            (seat.Round, seat.Pot, seat.Doubles, seat.HasBegun) = (NewRound(seat.Table), 2 * seat.Pot, seat.Doubles + 1, false);
        else
            Pay(player, seat, seat.Pot);
        Tell(player, new(ParlorCommands.DoubleUpResults) { DoubleUpAccepted = doubles });
    }

    private void Settle(Player player, Seat seat, ParlorRound round)
    {
        if (round.Result == ParlorResult.Lost)
            seat.Round = null;
        else if (round is { Result: ParlorResult.Won, Multiplier: > 0 })
            Pay(player, seat, seat.Pot / 2 * round.Multiplier);
    }

    private void Pay(Player player, Seat seat, int likes)
    {
        seat.Round = null;
        Items.Tell(player, [.. _goods.Give(player.Uuid, Goods.Likes, likes)]);
    }

    private void Keep(Player player, Seat seat)
    {
        if (seat.Stake == seat.Stored)
            return;
        seat.Stored = seat.Stake;
        if (seat.Stored > 0)
            _store.Run("INSERT OR REPLACE INTO bets (owner, likes) VALUES (?, ?)", player.Uuid, seat.Stored);
        else
            _store.Run("DELETE FROM bets WHERE owner = ?", player.Uuid);
    }

    /// <summary>Pays the stake to a player who leaves. In the middle of a round, it is lost.</summary>
    private void StandUp(Player player)
    {
        // The player doesn't want to leave: the program that runs the server ends, perhaps that of somebody else.
        if (_stopping.IsCancellationRequested || !_seats.Remove(player.Uuid, out var seat) || seat.Stake is not (> 0 and var likes))
            return;
        if (seat.CanDouble || !seat.HasBegun)
            Pay(player, seat, likes);
        seat.Round = null;
        Keep(player, seat);
    }

    /// <summary>Gives a player back what was at stake when the last server ended. The client asks for its likes after the login.</summary>
    private void PayBack(Player player)
    {
        int likes = _store.First("SELECT likes FROM bets WHERE owner = ?", static row => row.GetInt32(0), player.Uuid);
        if (likes == 0)
            return;
        _store.Run("DELETE FROM bets WHERE owner = ?", player.Uuid);
        _goods.Give(player.Uuid, Goods.Likes, likes);
    }

    private static ParlorRound? NewRound(ParlorTableFacts table) => ParlorRound.New(table.ParlorGame, table.AdditionalParameters ?? []);
}
