namespace Tamsel.Server;

/// <summary>
/// Lets residents trade. They offer things that are together worth at most what the player offers. Sometimes they don't agree at first,
/// and think it over. Residents who have nothing to trade decline.
/// </summary>
[ServerPart]
internal sealed class ResidentTrader(People people, Goods goods, WorldFacts facts, TimeProvider time)
{
    /// <summary>A resident disagrees at first in one of this many trades, on average.</summary>
    private const int DoubtfulTrades = 3;

    private static readonly TimeSpan _pause = TimeSpan.FromSeconds(1.2);

    /// <summary>What a resident would trade, as players see it. It belongs to nobody yet.</summary>
    public IEnumerable<Item> GoodsOf(string resident) => people.GoodsOf(resident).Select(thing => goods.Make(resident, thing));

    /// <summary>Does the next step, if the player has had a moment to look at the last one.</summary>
    public void GoOn(Trades trades, Trade trade)
    {
        if (time.GetElapsedTime(trade.LastChange) < _pause)
            return;
        var self = trade.Asked;
        if (!trade.IsStarted)
        {
            if (people.GoodsOf(self.Uuid).Count > 0)
                trades.Start(trade);
            else
                trades.Decline(trade);
        }
        else if (trade.IsConfirming)
            Decide(trades, trade, self);
        else if (!ImproveOffer(trades, trade, self) && !self.IsReady && self.Offers.Count > 0)
            trades.SetReady(trade, self, true);
    }

    private void Decide(Trades trades, Trade trade, Trader self)
    {
        if (self.HasAgreed)
            return;
        bool agrees = self.IsDecided || RandomNumbers.Shared.Next(DoubtfulTrades) > 0;
        self.IsDecided = true;
        if (agrees)
            trades.Agree(trade, self);
        else
            trades.Disagree(trade);
    }

    /// <summary>Changes one thing of the resident's offer. Returns false if the offer is right.</summary>
    private bool ImproveOffer(Trades trades, Trade trade, Trader self)
    {
        int left = trade.Asker.Offers.Sum(offer => WorthOf(offer.Item.DefId) * offer.Quantity);
        var wanted = new HashSet<string>();
        // Nobody wants to get what they have just offered.
        var others = people.GoodsOf(self.Uuid).Where(thing => !trade.Asker.Offers.Exists(offer => offer.Item.DefId == thing));
        foreach (string thing in others.OrderByDescending(WorthOf))
        {
            if (WorthOf(thing) <= left && wanted.Add(thing))
                left -= WorthOf(thing);
        }
        if (self.Offers.Find(offer => !wanted.Contains(offer.Item.DefId)) is { } wrong)
            trades.ChangeOffer(trade, self, wrong, isAdding: false);
        else if (wanted.FirstOrDefault(thing => !self.Offers.Exists(offer => offer.Item.DefId == thing)) is { } missing)
            trades.ChangeOffer(trade, self, new TradeOffer(goods.Make(self.Uuid, missing), 1), isAdding: true);
        else
            return false;
        return true;
    }

    private int WorthOf(string thing) => facts.Things.GetValueOrDefault(thing)?.Worth ?? 0;
}
