/// <summary>
/// Asks a service and waits for its answers. Requests have no ids, but the service answers them in their order: an answer belongs to the oldest
/// waiting request that it fits.
/// </summary>
/// <param name="send">Sends a request to the service.</param>
internal sealed class ServiceQuestions(Action<PersistentServiceRequest> send)
{
    private ServiceMessage? _lastAnswer;

    /// <summary>Counts the sessions. A request of an earlier session gets no answer any more.</summary>
    internal int Session { get; private set; }

    internal void BeginSession() => Session++;

    /// <param name="request">The request.</param>
    /// <param name="fits">Tells whether a message can be the answer to this request.</param>
    /// <returns>Null if there will be no answer.</returns>
    internal async Task<T?> Ask<T>(PersistentServiceRequest request, Func<T, bool>? fits = null) where T : ServiceMessage
    {
        T? answer = null;
        int session = Session;
        // The bus calls listeners in the order of their registration, so the oldest request comes first.
        Action<T> listener = message =>
        {
            if (answer is null && session == Session && message != _lastAnswer && fits?.Invoke(message) != false)
                _lastAnswer = answer = message;
        };
        CoreMessageManager.AddListener(listener);
        send(request);
        await ServerAnswers.UntilSettledByOthers(() => answer is not null || session != Session);
        CoreMessageManager.RemoveListener(listener);
        return answer;
    }
}
