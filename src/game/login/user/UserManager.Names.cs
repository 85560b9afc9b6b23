// Finds the names of other players. Several questions share one request to the service.
public partial class UserManager
{
    private const float BATCH_REQUEST_COOLDOWN = 0.25f;

    /// <summary>
    /// For how many seconds names are asked for again if the service doesn't answer, and the pause between. The service is gone for a moment
    /// while another program takes over the server. Nobody may vanish from a list because of that.
    /// </summary>
    private const float LongestSearch = 15, SecondsBetweenAttempts = 1;

    private sealed class BatchedDisplayNameRequest(string uuid)
    {
        internal readonly string uuid = uuid;
        internal readonly double start = Clock.RealTime;
        internal string? displayName;
        internal bool isSettled;
    }

    private readonly List<BatchedDisplayNameRequest> _displayNameRequestsPending = [];
    private readonly List<BatchedDisplayNameRequest> _displayNameRequestsInProgress = [];
    private double _lastBatchRequestTime;

    /// <returns>Null if there is no player with this id, or if the service doesn't answer for a long time.</returns>
    public async Task<string?> GetDisplayNameBatched(string inUUID)
    {
        var request = _displayNameRequestsInProgress.Find(waiting => waiting.uuid == inUUID)
            ?? _displayNameRequestsPending.Find(waiting => waiting.uuid == inUUID);
        if (request is null)
            _displayNameRequestsPending.Add(request = new BatchedDisplayNameRequest(inUUID));
        await Pause.Until(() => request.isSettled);
        return request.displayName;
    }

    protected override void OnLateUpdate()
    {
        if (_displayNameRequestsPending.Count > 0 && Clock.RealTime - _lastBatchRequestTime >= BATCH_REQUEST_COOLDOWN)
            RequestBatchedDisplayNames().FireAndForget();
    }

    /// <summary>Requests the names of all waiting ids, also those from earlier requests without an answer. The first answer counts.</summary>
    private async Task RequestBatchedDisplayNames()
    {
        _lastBatchRequestTime = Clock.RealTime;
        _displayNameRequestsInProgress.AddRange(_displayNameRequestsPending);
        _displayNameRequestsPending.Clear();
        BatchedDisplayNameRequest[] batch = [.. _displayNameRequestsInProgress];
        IdentityDisplayNames[]? found = null;
        try
        {
            found = await GetDisplayNamesAsync([.. batch.Select(static request => request.uuid)]);
        }
        finally
        {
            if (found is null)
                AskAgainLater(batch);
            foreach (var request in batch)
            {
                if (_displayNameRequestsInProgress.Remove(request))
                    Settle(request, found?.FirstOrDefault(identity => identity.uuid == request.uuid)?.display_name);
            }
        }
    }

    private void AskAgainLater(BatchedDisplayNameRequest[] batch)
    {
        _lastBatchRequestTime = Clock.RealTime + SecondsBetweenAttempts - BATCH_REQUEST_COOLDOWN;
        _displayNameRequestsPending.AddRange(
            batch.Where(request => Clock.RealTime - request.start < LongestSearch && _displayNameRequestsInProgress.Remove(request)));
        if (batch.Any(_displayNameRequestsInProgress.Contains))
            LogError("Error requesting display names. Response is null");
    }

    private static void Settle(BatchedDisplayNameRequest request, string? name)
    {
        request.displayName = string.IsNullOrEmpty(name) ? null : name;
        request.isSettled = true;
    }

    /// <summary>Requests names at once, and doesn't remember them.</summary>
    /// <returns>The names of the players that exist. Null if the request failed.</returns>
    public static async Task<IdentityDisplayNames[]?> GetDisplayNamesAsync(List<string> uuids)
    {
        var answer = await SecurityController.SendWithClientToken(token => IdentityService.GetDisplayNames(uuids, token));
        return answer.IsSuccess ? answer.value.found : null;
    }
}
