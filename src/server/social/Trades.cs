/*
 * Keeps the open requests and the running trades of players in one list, and takes each of them
 * from asking to swapping. A command looks up the sender's trade, checks that it is at the right
 * stage, and passes it to an internal method that changes it and tells the traders. The way is
 * Ask, Start, ChangeOffer and SetReady, then Agree from both, which does the swap. Disagree leads
 * back to the offers; Decline, EndRequest, Exit, Leave and End take the trade off the list. A
 * ticker ends what has waited too long, and lets residents act.
 */
using Microsoft.Extensions.Logging;
using Server;

namespace Tamsel.Server;

/// <summary>
/// Lets two players swap things. First both offer something and say that they are ready; then the offers are fixed, and both must agree.
/// What they see then changes hands in one turn, or nothing does.
/// </summary>
[ServerPart]
internal sealed class Trades : IDisposable
{
    /// <summary>A request opens a window for another player.</summary>
    private const double WeightOfAsking = 10;

    /// <summary>
    /// The interval of the ticker that runs GoOn. A timeout is noticed at the next tick, so it can
    /// come a little late.
    /// </summary>
    private static readonly TimeSpan _step = TimeSpan.FromSeconds(0.25);

    /// <summary>How long a request waits for its answer, and a trade for the next change.</summary>
    internal static readonly TimeSpan RequestTimeout = TimeSpan.FromSeconds(60), TradeTimeout = TimeSpan.FromMinutes(10);

    private readonly Turns _turns;
    private readonly Players _players;
    private readonly Rooms _rooms;
    private readonly Relations _relations;
    private readonly UserVars _userVars;
    private readonly People _people;
    private readonly Swap _swap;
    /// <summary>
    /// Acts for the asked side of a trade if no player is behind it. GoOn calls it.
    /// </summary>
    private readonly ResidentTrader _residents;
    private readonly Season _season;
    private readonly TimeProvider _time;
    private readonly Ticker _ticker;
    /// <summary>
    /// Requests and started trades together; IsStarted tells them apart. Ask keeps a player from
    /// being in two of them: it ends the player's own open request before making another, and
    /// refuses a target who is busy with somebody else. Residents are exempt from this.
    /// </summary>
    private readonly List<Trade> _all = [];

    public Trades(Turns turns, Players players, Rooms rooms, Relations relations, UserVars userVars, People people, Swap swap,
        ResidentTrader residents, Season season, TimeProvider time, ILogger<Trades> log)
    {
        (_turns, _players, _rooms, _relations, _userVars, _people, _swap, _residents, _season, _time) =
            (turns, players, rooms, relations, userVars, people, swap, residents, season, time);
        players.Left += Leave;
        // The ticker comes last, because GoOn uses the fields that are set above.
        _ticker = new Ticker(turns, time, log, _step, GoOn);
    }

    public void Dispose() => _ticker.Dispose();

    /// <summary>The trade or request that somebody takes part in; null if there is none. Residents can trade with several players.</summary>
    private Trade? Find(string uuid) => _all.Find(trade => trade.Find(uuid) is not null);

    /// <summary>
    /// An open request doesn't count as trading, only one that was accepted.
    /// </summary>
    public bool IsTrading(string uuid) => Find(uuid) is { IsStarted: true };

    /// <summary>
    /// A resident has no Player, so messages to one are dropped here and callers needn't check.
    /// </summary>
    private static void Tell(Trader trader, XtCmd command, ServerMessage message) => trader.Player?.Send(command, message);

    private static void TellBoth(Trade trade, XtCmd command, ServerMessage message)
    {
        Tell(trade.Asker, command, message);
        Tell(trade.Asked, command, message);
    }

    /// <summary>
    /// Every change restarts the timeout that GoOn checks. The timestamp measures durations, so
    /// setting the machine's date doesn't end a trade early.
    /// </summary>
    private void Touch(Trade trade) => trade.LastChange = _time.GetTimestamp();

    [Command(XtCmd.TradeInitiate, Weight = WeightOfAsking)]
    public void Ask(Player player, PlayerRequest request)
    {
        string uuid = request.Player;
        var own = Find(player.Uuid);
        // A refusal leaves the player's own open request as it was. Only a started trade forbids
        // asking; a request can still be replaced below.
        if (own is { IsStarted: true } || !IsAvailable(player, uuid))
        {
            player.Send(XtCmd.TradeInitiateFail, new TradeFailResponse(TradeValidationType.USER_NOT_AVAIL, uuid));
            return;
        }
        player.Send(XtCmd.TradeInitiate, new TradeInitiateResponse(player.Uuid, TradeValidationType.SUCCESS));
        // The same request again is only confirmed to the asker. The other player gets no second
        // window, and the timeout isn't renewed.
        if (own?.Asked.Uuid == uuid)
            return;
        if (own?.Asker.Uuid == uuid)
        {
            // Both have asked each other.
            Start(own);
            // Start tells only the asker. Here this player has sent a request instead of accepting
            // one, so they must hear of the start too.
            Tell(own.Asked, XtCmd.TradeInitiateAccept, new TradeInitiateAcceptResponse());
            return;
        }
        if (own is not null)
            EndRequest(own, player);
        // The asker is always a player. The asked side has no Player if it is a resident, and GoOn
        // recognises residents by that.
        var trade = new Trade(new Trader(player.Uuid, player), new Trader(uuid, _players.Find(uuid)));
        _all.Add(trade);
        Touch(trade);
        Tell(trade.Asked, XtCmd.TradeInitiate, new TradeInitiateResponse(player.Uuid));
    }

    /// <summary>Whether somebody can be asked by this player: they are there, allow it, and don't trade with somebody else.</summary>
    private bool IsAvailable(Player player, string uuid) => _people.IsResident(uuid) || uuid != player.Uuid
        && _players.Find(uuid) is { Room: not null } other && !_rooms.IsBusy(other)
        && (Find(uuid) is not { } busy || busy.Find(player.Uuid) is not null)
        && !_relations.HasBlocked(uuid, player.Uuid) && !_relations.HasBlocked(player.Uuid, uuid)
        && (Audience)_userVars.Get(uuid, UserVars.TradePrivacy) switch
        {
            Audience.Everyone => true,
            Audience.FollowsOnly => _relations.IsFollowing(uuid, player.Uuid),
            _ => false,
        };

    [Command(XtCmd.TradeInitiateAccept)]
    public void Accept(Player player, ServerMessage request)
    {
        // The other player may have withdrawn the request just before. This one's offers are open already, and must close again.
        if (Find(player.Uuid) is not { } trade)
            player.Send(XtCmd.TradeInitiateCancel, new TradeInitiateCancelResponse());
        else if (!trade.IsStarted && trade.Asked.Player == player)
            Start(trade);
    }

    /// <summary>
    /// Doesn't check the stage or who accepts; the caller must have done that. Only the asker is
    /// told, since the asked side has normally accepted by itself.
    /// </summary>
    internal void Start(Trade trade)
    {
        trade.IsStarted = true;
        Touch(trade);
        Tell(trade.Asker, XtCmd.TradeInitiateAccept, new TradeInitiateAcceptResponse());
    }

    [Command(XtCmd.TradeInitiateReject)]
    public void Decline(Player player, ServerMessage request)
    {
        if (Find(player.Uuid) is not { } trade)
            return;
        // Both may have asked each other in the same moment. Then the trade has begun for the server.
        if (trade.IsStarted)
            Exit(player, request);
        else if (trade.Asked.Player == player)
            Decline(trade);
    }

    internal void Decline(Trade trade)
    {
        _all.Remove(trade);
        Tell(trade.Asker, XtCmd.TradeInitiateReject, new TradeInitiateRejectResponse());
    }

    [Command(XtCmd.TradeInitiateCancel)]
    public void Withdraw(Player player, ServerMessage request)
    {
        if (Find(player.Uuid) is not { } trade || trade.Asker.Player != player)
            return;
        // The other player may have accepted in the same moment.
        if (trade.IsStarted)
            Exit(player, request);
        else
            EndRequest(trade, player);
    }

    /// <summary>
    /// Ends a request that hasn't started, from either side. If the asked player ends it, the asker
    /// sees a rejection; if the asker does, the asked player sees a withdrawal.
    /// </summary>
    private void EndRequest(Trade trade, Player player)
    {
        if (trade.Asked.Player == player)
        {
            Decline(trade);
            return;
        }
        _all.Remove(trade);
        Tell(trade.Asked, XtCmd.TradeInitiateCancel, new TradeInitiateCancelResponse());
    }

    [Command(XtCmd.TradeAddRemoveItem)]
    public void ChangeOffer(Player player, TradeAddRemoveItemRequest request)
    {
        // Offers are fixed while the traders confirm. An item is added only if the swap finds a
        // valid offer for it, and removed only if it is among the trader's own offers. Anything
        // else gets an empty answer.
        if (Find(player.Uuid) is { IsStarted: true, IsConfirming: false } trade && trade.Find(player.Uuid) is { } trader
            && (request.IsAdding ? _swap.FindOffer(trader, request.ItemId, request.Quantity)
                : trader.Offers.Find(offer => offer.Item.Id == request.ItemId)) is { } offer)
            ChangeOffer(trade, trader, offer, request.IsAdding);
        else
            player.Send(XtCmd.TradeAddRemoveItem, new TradeOfferMessage());
    }

    internal void ChangeOffer(Trade trade, Trader trader, TradeOffer offer, bool isAdding)
    {
        if (isAdding)
            trader.Offers.Add(offer);
        else
            trader.Offers.Remove(offer);
        // Agreement given for the former offers must not count for the changed ones.
        trade.TakeBackAgreement();
        Touch(trade);
        Tell(trader, XtCmd.TradeAddRemoveItem, new TradeOfferMessage(trader.Uuid, isAdding, offer.Quantity));
        // The other trader also gets the item itself, since they may not know it. The owner gets
        // only the quantity.
        Tell(trade.Other(trader), XtCmd.TradeAddRemoveItem, new TradeOfferMessage(trader.Uuid, isAdding, offer.Quantity, offer.Item.ToJson()));
    }

    [Command(XtCmd.TradeReady)]
    public void SetReady(Player player, TradeReadyRequest request)
    {
        if (Find(player.Uuid) is { IsStarted: true, IsConfirming: false } trade)
            SetReady(trade, trade.Find(player.Uuid)!, request.IsReady);
        else
            player.Send(XtCmd.TradeReady, new TradeReadyResponse());
    }

    internal void SetReady(Trade trade, Trader trader, bool isReady)
    {
        trader.IsReady = isReady;
        Touch(trade);
        TellBoth(trade, XtCmd.TradeReady, new TradeReadyResponse(trader.Uuid, isReady));
    }

    [Command(XtCmd.TradeReadyAccept)]
    public void Agree(Player player, ServerMessage request)
    {
        // Agreeing twice gets the empty answer, so one trader can't set off the swap alone.
        if (Find(player.Uuid) is { IsStarted: true, IsConfirming: true } trade && trade.Find(player.Uuid) is { HasAgreed: false } trader)
            Agree(trade, trader);
        else
            player.Send(XtCmd.TradeReadyAccept, new TradeReadyAcceptResponse());
    }

    internal void Agree(Trade trade, Trader trader)
    {
        trader.HasAgreed = true;
        Touch(trade);
        // The first to agree only waits. The second one's agreement goes on to the swap.
        if (!trade.Other(trader).HasAgreed)
        {
            Tell(trader, XtCmd.TradeReadyAccept, new TradeReadyAcceptResponse(addedItems: null));
            return;
        }
        // Checked at the last moment, since things may have changed after they were offered.
        if (_swap.FindObstacle(trade) is { } obstacle)
        {
            End(trade, obstacle);
            return;
        }
        if (!_turns.Attempt(() => _swap.Do(trade), static () => "A swap"))
        {
            End(trade, TradeValidationType.GENERIC_ERROR);
            return;
        }
        _all.Remove(trade);
        // If the turn is undone later, the trade comes back to the list. The second trader's
        // agreement is cleared too: otherwise the check in the command would refuse it, and the
        // swap could never be tried again. The first trader's agreement stays.
        _turns.IfTakenBack(() =>
        {
            _all.Add(trade);
            trader.HasAgreed = false;
        });
        // OfType leaves out the null of a resident, so only players are counted.
        foreach (var player in new[] { trade.Asker.Player, trade.Asked.Player }.OfType<Player>())
            _season.Count(player, AchievementActionType.TradeAction);
    }

    [Command(XtCmd.TradeReadyReject)]
    public void Disagree(Player player, ServerMessage request)
    {
        if (Find(player.Uuid) is { IsStarted: true, IsConfirming: true } trade)
            Disagree(trade);
    }

    /// <summary>
    /// Returns to the offering stage. The trade stays in the list and the offers remain, so both
    /// can change them and get ready again.
    /// </summary>
    internal void Disagree(Trade trade)
    {
        trade.TakeBackAgreement();
        Touch(trade);
        TellBoth(trade, XtCmd.TradeReadyReject, new TradeReadyRejectResponse());
    }

    [Command(XtCmd.TradeExit)]
    public void Exit(Player player, ServerMessage request)
    {
        if (Find(player.Uuid) is not { IsStarted: true } trade)
            return;
        _all.Remove(trade);
        Tell(trade.Other(trade.Find(player.Uuid)!), XtCmd.TradeExit, new TradeExitResponse());
    }

    /// <summary>
    /// Covers open requests as well as started trades, unlike Exit. The one who stays is told that
    /// the other isn't available.
    /// </summary>
    private void Leave(Player player)
    {
        if (Find(player.Uuid) is not { } trade)
            return;
        _all.Remove(trade);
        Tell(trade.Other(trade.Find(player.Uuid)!), XtCmd.TradeInitiateFail,
            new TradeFailResponse(TradeValidationType.USER_NOT_AVAIL, player.Uuid));
    }

    /// <summary>Ends a trade, and tells both why.</summary>
    private void End(Trade trade, TradeValidationType reason)
    {
        _all.Remove(trade);
        Tell(trade.Asker, XtCmd.TradeInitiateFail, new TradeFailResponse(reason, trade.Asked.Uuid));
        Tell(trade.Asked, XtCmd.TradeInitiateFail, new TradeFailResponse(reason, trade.Asker.Uuid));
    }

    private void GoOn()
    {
        // Loops over a copy, because ending a trade removes it from the list meanwhile.
        foreach (var trade in _all.ToArray())
        {
            // The limit depends on the stage: after 61 seconds without a change a request ends,
            // but a started trade goes on until ten minutes have passed. A resident acts only if
            // the time isn't up, and an error in its turn ends just this trade.
            if (_time.GetElapsedTime(trade.LastChange) > (trade.IsStarted ? TradeTimeout : RequestTimeout))
                End(trade, TradeValidationType.TIMEOUT);
            else if (trade.Asked.Player is null
                && !_turns.Attempt(() => _residents.GoOn(this, trade), () => $"Resident {trade.Asked.Uuid} in a trade"))
                End(trade, TradeValidationType.GENERIC_ERROR);
        }
    }
}
