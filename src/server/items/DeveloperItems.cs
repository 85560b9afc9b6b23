/*
 * Gives a developer the requested items through one check that both commands share; a request that
 * fails it changes nothing and gets no answer.
 */
using Server;

namespace Tamsel.Server;

/// <summary>Gives developers the things that they ask for, without a price.</summary>
[ServerPart]
internal sealed class DeveloperItems(Goods goods, WorldFacts facts)
{
    private const int MostAtOnce = 1000;

    [Command(XtCmd.ItemAdd_DEBUG)]
    public void Add(Player player, ItemCountRequest request) => Add(player, request, isEnigma: false);

    [Command(XtCmd.ItemAdd_ENIGMA)]
    public void AddEnigma(Player player, ItemCountRequest request) => Add(player, request, isEnigma: true);

    private void Add(Player player, ItemCountRequest request, bool isEnigma)
    {
        // Counts from 1 to 1000 pass, 0 and 1001 don't. Room for the whole count is checked before
        // anything is given.
        if (player.IsDeveloper && request.Count is > 0 and <= MostAtOnce && facts.Things.GetValueOrDefault(request.Item) is { } thing
            && (!isEnigma || thing.Type == ItemType.Enigma) && goods.HasRoom(player.Uuid, request.Item, request.Count))
            Items.Tell(player, [.. goods.Give(player.Uuid, request.Item, request.Count)]);
    }
}
