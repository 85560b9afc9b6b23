namespace Tamsel.Server;

/// <summary>A trade between two players, or the request for one.</summary>
internal sealed class Trade(Trader asker, Trader asked)
{
    public Trader Asker { get; } = asker;
    public Trader Asked { get; } = asked;

    /// <summary>The one who was asked has accepted.</summary>
    public bool IsStarted { get; set; }

    /// <summary>Both are ready. The offers are fixed until both have agreed, or one has not.</summary>
    public bool IsConfirming => Asker.IsReady && Asked.IsReady;

    /// <summary>When one of the two last did something.</summary>
    public long LastChange { get; set; }

    public Trader Other(Trader trader) => trader == Asker ? Asked : Asker;

    public Trader? Find(string uuid) => Asker.Uuid == uuid ? Asker : Asked.Uuid == uuid ? Asked : null;

    /// <summary>Both have to look at the offers again.</summary>
    public void TakeBackAgreement() => (Asker.IsReady, Asked.IsReady, Asker.HasAgreed, Asked.HasAgreed) = (false, false, false, false);
}

/// <summary>One of the two in a trade.</summary>
/// <param name="player">Null for residents.</param>
internal sealed class Trader(string uuid, Player? player)
{
    public string Uuid { get; } = uuid;
    public Player? Player { get; } = player;
    public List<TradeOffer> Offers { get; } = [];
    public bool IsReady { get; set; }
    public bool HasAgreed { get; set; }

    /// <summary>A resident has thought about it, and agrees the next time.</summary>
    public bool IsDecided { get; set; }
}

/// <param name="Item">The item as it was when it was offered.</param>
internal sealed record TradeOffer(Item Item, int Quantity);
