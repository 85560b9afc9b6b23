using Microsoft.Extensions.Logging;
using Server;

namespace Tamsel.Server;

/// <summary>
/// Lets players see the introduction of an event again when the event comes back, also if they are in the game at that moment. What they haven't
/// finished by the end of the event is over then, but a talk that has begun goes on.
/// </summary>
[ServerPart]
internal sealed class EventIntroductions : IDisposable
{
    private static readonly TimeSpan _step = TimeSpan.FromMinutes(1);

    private readonly WorldFacts _facts;
    private readonly UserVars _variables;
    private readonly PlayerQuests _quests;
    private readonly Ticker _ticker;

    public EventIntroductions(WorldFacts facts, UserVars variables, PlayerQuests quests, Rooms rooms, Players players, Turns turns, TimeProvider time,
        ILogger<EventIntroductions> log)
    {
        (_facts, _variables, _quests) = (facts, variables, quests);
        rooms.Entered += (player, _) => Refresh(player);
        _ticker = new Ticker(turns, time, log, _step, () =>
        {
            // During the login, clients take any list of items for the answer to their own request.
            turns.ForEach(players.All.Where(static player => player is { IsReady: true, IsInStory: false }), Refresh,
                static player => $"The events of {player.Name}");
        });
    }

    public void Dispose() => _ticker.Dispose();

    private void Refresh(Player player)
    {
        foreach (var (id, quest) in _facts.Quests)
        {
            if (quest is not { When: { } days, Introduction.Length: > 0 })
                continue;
            _quests.EndWithEvent(player, id, days);
            if (_variables.Get(player.Uuid, quest.Introduction) != 0
                && !_quests.IsSameEvent(days, _variables.ChangedAt(player.Uuid, quest.Introduction)))
                _variables.Reset(player, quest.Introduction);
        }
    }
}
