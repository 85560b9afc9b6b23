using Server;

namespace Tamsel.Server;

/// <summary>Lets players see the introduction of an event again when the event comes back.</summary>
[ServerPart]
internal sealed class EventIntroductions
{
    private readonly WorldFacts _facts;
    private readonly UserVars _variables;
    private readonly PlayerQuests _quests;

    public EventIntroductions(WorldFacts facts, UserVars variables, PlayerQuests quests, Rooms rooms)
    {
        (_facts, _variables, _quests) = (facts, variables, quests);
        rooms.Entered += (player, _) => Refresh(player);
    }

    private void Refresh(Player player)
    {
        foreach (var quest in _facts.Quests.Values)
        {
            if (quest is { When: { } days, Introduction.Length: > 0 } && _variables.Get(player.Uuid, quest.Introduction) != 0
                && !_quests.IsSameEvent(days, _variables.ChangedAt(player.Uuid, quest.Introduction)))
                _variables.Reset(player, quest.Introduction);
        }
    }
}
