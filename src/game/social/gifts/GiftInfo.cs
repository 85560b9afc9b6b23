public partial class GiftManager
{
    /// <summary>Gifts that are shown together.</summary>
    public class GiftInfo
    {
        /// <summary>
        /// The same position in both arrays belongs to the same gift, and numGifts must not be
        /// larger than their length.
        /// </summary>
        public readonly int numGifts;
        public readonly string[] itemIds;
        public readonly int[] itemCounts;

        /// <summary>Where the first gift comes from. Null if the inventory doesn't have it.</summary>
        public readonly GiftFromType? fromType;

        public GiftInfo(int inNumGifts, string[] inItemIds, int[] inItemCounts)
        {
            (numGifts, itemIds, itemCounts) = (inNumGifts, inItemIds, inItemCounts);
            // With no gifts, the first id isn't touched. The first gift speaks for the whole
            // group, since callers choose how to show it by this one source.
            fromType = numGifts > 0 ? FindGift(itemIds[0])?.fromType : null;
        }

        public GiftInfo(GiftPushMessage inMessage) : this(inMessage.numGifts, inMessage.itemIds, inMessage.itemCounts) { }

        public GiftInfo(string inItemId, int inCount) : this(1, [inItemId], [inCount]) { }
    }

    /// <summary>Shows several gifts one after another. While others wait, a button opens them all at once.</summary>
    private sealed class GiftDisplayQueue
    {
        private static readonly GiftFromType[] _shown =
            [GiftFromType.IAP, GiftFromType.SeasonPassTier, GiftFromType.LevelUp, GiftFromType.ClosedBetaGift];

        /// <summary>The gifts that only this queue shows.</summary>
        private readonly HashSet<string> _own = [];
        private GiftInfo? _giftInfo;
        /// <summary>
        /// Starts before the first gift, because ShowNext counts up before it reads.
        /// </summary>
        private int _currentGiftIndex = -1;

        public GiftDisplayQueue(GiftInfo gifts)
        {
            _giftInfo = gifts;
            foreach (string id in gifts.itemIds)
            {
                // Leaves out gifts that aren't in the inventory, are already queued elsewhere or
                // come from another source.
                if (FindGift(id) is not { isQueuedForRedemption: false } gift || !_shown.Contains(gift.fromType))
                    continue;
                // All are marked before the first popup opens, so that nothing else shows those
                // still waiting here.
                gift.isQueuedForRedemption = true;
                _own.Add(id);
            }
            ShowNext();
        }

        /// <summary>
        /// Opens one popup and returns. Its closing redeems the gift and calls this again, which
        /// moves on to the next. Gifts that can't be shown are passed over in the loop, as no popup
        /// would ever close for them.
        /// </summary>
        private void ShowNext()
        {
            while (_giftInfo is { } gifts && ++_currentGiftIndex < gifts.numGifts)
            {
                string id = gifts.itemIds[_currentGiftIndex];
                if (!_own.Contains(id) || FindGift(id) is not { } gift)
                    continue;
                // The last gift gets no extra button, as nothing is left to collect. Of three
                // gifts, positions 0 and 1 have it.
                bool isLast = _currentGiftIndex == gifts.numGifts - 1;
                bool isShown = OpenItemUI(gift, () =>
                {
                    GiftXtHandler.RequestRedeemGift(id, true);
                    ShowNext();
                }, isLast ? null : Clear, LocalizationChartData.GetString(LocalizationDefDefines.GIFT_COLLECTALL));
                if (isShown)
                    return;
            }
        }

        private void Clear()
        {
            // Only the gifts after the current one: at position 1 of 4, those at 2 and 3. The
            // current one is redeemed when its own popup closes.
            string[] others = _giftInfo?.itemIds[(_currentGiftIndex + 1)..] ?? [];
            // Ends the queue, so the ShowNext that follows the closing finds nothing more to show.
            _giftInfo = null;
            if (others.Length > 0)
                GiftXtHandler.RequestRedeemGiftMulti(others, true);
        }
    }
}
