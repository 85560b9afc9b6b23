using System.Runtime.CompilerServices;
using Tamsel.Protocol;

/// <summary>
/// Waits for the game server's answers. They have no number, but the server answers each player in order. So an answer belongs to the oldest
/// request that it fits, and a request that is still open when the server answers a later one stays without an answer.
/// </summary>
public static class ServerAnswers
{
    /// <summary>After this time, the request has failed, unless the whole line stands still. In seconds.</summary>
    public const float Patience = 10;
    private const float OfflinePatience = 0.5f, MomentOfOthers = 2;

    /// <summary>Long enough for a silent line to count as lost, and for the player to return.</summary>
    private const float LongestWait = 60;

    /// <summary>Answers that have found their request.</summary>
    private static readonly ConditionalWeakTable<IMessage, object> _taken = [];

    private static int _losses;

    /// <summary>The value of <see cref="_losses"/> when the player's things were last loaded again.</summary>
    private static int _refreshedLosses;

    [AtStart(StartMoment.BeforeFirstScene)]
    private static void Init()
    {
        CoreMessageManager.AddStaticListener<Server.ServerConnectionLostMessage>(static _ => _losses++);
        CoreMessageManager.AddStaticListener<ItemsRefreshedMessage>(static _ => _refreshedLosses = _losses);
    }

    /// <summary>Waits for the answer to the request that was just sent.</summary>
    /// <param name="fits">Tells whether an answer can belong to this request.</param>
    /// <returns>
    /// Null if there will be no answer: the server has failed with the request, or the connection was lost. In the second case, nobody knows what the
    /// server has done, but the player's things are up to date again.
    /// </returns>
    public static async Task<T?> Await<T>(Func<T, bool>? fits = null) where T : class, IMessage
    {
        using var request = new Request<T>(fits);
        await UntilSettled(() => request.Answer is not null);
        return request.Answer;
    }

    /// <summary>Waits until something is answered, or until it is sure that it won't be.</summary>
    public static Task UntilSettled(Func<bool> isAnswered) => UntilSettled(isAnswered, Patience);

    private static async Task UntilSettled(Func<bool> isAnswered, float patience)
    {
        int losses = _losses;
        // Without a server, answers come at once or never.
        bool isOffline = NetworkManager.IsFakeServer;
        if (await AsyncUtils.WaitFor(() => isAnswered() || StartsOver, isOffline ? OfflinePatience : patience) || isOffline)
            return;
        string me = NetworkManager.UUID ?? "";
        NetworkManager.SendServerMessage(XtCmd.RelationshipOnlineStatus, new PlayerRequest(me));
        using var later = new Request<OnlineStatusResponse>(answer => answer.userUUID == me);
        await AsyncUtils.WaitFor(() => isAnswered() || StartsOver
            || (losses == _losses ? later.Answer is not null : _refreshedLosses == _losses), LongestWait);
    }

    /// <summary>
    /// Waits for an answer that doesn't come from the game server itself, but from another service or another player. If the connection has stood
    /// still, such an answer may come a moment after those of the game server.
    /// </summary>
    public static async Task UntilSettledByOthers(Func<bool> isAnswered)
    {
        await UntilSettled(isAnswered, Patience - MomentOfOthers);
        await AsyncUtils.WaitFor(isAnswered, MomentOfOthers);
    }

    /// <summary>No answer comes any more, and the next player must not read about the requests of this one.</summary>
    private static bool StartsOver => Core.IsResetting || UI_Reset.resetPopup;

    private sealed class Request<T> : IDisposable where T : class, IMessage
    {
        private readonly Func<T, bool>? _fits;

        /// <summary>Whether the request is sent only when the player is back. Until then, no further loss of the connection concerns it.</summary>
        private readonly bool _isDelayed = DelayedRequests.KeepsLatest;
        private readonly int _connection;

        // The bus calls listeners in the order of their registration, so the oldest request comes first.
        internal Request(Func<T, bool>? fits)
        {
            _fits = fits;
            _connection = Connection;
            CoreMessageManager.AddListener<T>(Take);
        }

        internal T? Answer { get; private set; }

        /// <summary>Changes when the request can't get an answer any more. A new connection brings none to requests of the last one.</summary>
        private int Connection => _isDelayed ? DelayedRequests.Absences : _losses;

        private void Take(T answer)
        {
            if (Answer is null && _connection == Connection && _fits?.Invoke(answer) != false && _taken.TryAdd(answer, this))
                Answer = answer;
        }

        public void Dispose() => CoreMessageManager.RemoveListener<T>(Take);
    }
}
