/*
 * Finds a resident by name, asks her for a trade, offers a dye and agrees until the swap is done.
 * Steps goes from window to window, and waits for one to open or vanish before it presses anything
 * in the next. The state of the trade itself comes from the trade manager, which tells when the
 * other side is ready. Agree handles the last part in a single step, because its questions depend
 * on that state.
 */
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Trades a dye with a resident, who sometimes has to think it over.</summary>
internal sealed class TradeTour : Tour
{
    /// <summary>
    /// These names serve twice: to look a window up, and as the first part of the path to a button
    /// in it.
    /// </summary>
    private const string Card = nameof(UI_Window_PlayerCard), Search = nameof(UI_Window_FindPlayer), Request = nameof(UI_Window_SendTradeRequest);
    private const string Offers = nameof(UI_Window_TradeLobby), Bag = nameof(UI_Window_TradeLobbyInventory);
    private const string Number = nameof(UI_Window_TradeItemQuantity), LastLook = nameof(UI_Window_TradeConfirmation);
    private const string Result = nameof(UI_Window_TradeComplete);

    /// <summary>A dye of which the player has many.</summary>
    private const string Dye = "42153";

    /// <summary>The number of frames between two clicks.</summary>
    private const int Pause = 30;

    internal override int Order => 56;

    /// <summary>
    /// Null without a manager as well as without a trade, so the patterns below are just false
    /// then.
    /// </summary>
    private static Trade? Trade => TradeManager.instance.OrNull()?.CurrentTrade;

    private static bool IsOpen(string window) => CoreWindowManager.GetWindow(window).OrNull() is { IsOpen: true };
    /// <summary>
    /// Not the opposite of IsOpen: a window that exists but is closed is neither open nor gone.
    /// </summary>
    private static bool IsGone(string window) => !CoreWindowManager.GetWindow(window).Exists();

    internal override IEnumerable<Step> Steps()
    {
        yield return Step.Do("the search", UI_Window_FindPlayer.OpenWindow);
        yield return new("the search", static () => IsOpen(Search));
        // The field needs the focus before the name is typed.
        yield return Step.Press($"{Search}/NameField");
        yield return Step.Frames(4);
        yield return Step.Do("a name", static () => Hand.Type("Latte"));
        yield return Step.Frames(4);
        yield return VisitorLegs.Tap(Key.Enter);
        yield return new("the card", static () => IsOpen(Card));
        yield return Step.Press($"{Card}/TradeButton");
        yield return new("what she would trade", static () => IsOpen(Request));
        yield return Step.Frames(60);
        yield return Step.Picture("trade-list");
        yield return Step.Press($"{Request}/InviteButton");

        yield return new("the offers", static () => IsOpen(Offers));
        yield return Step.Frames(Pause);
        yield return Step.Press($"{Offers}/AddButton");
        yield return new("the bag", static () => IsOpen(Bag));
        yield return Step.Press($"{Bag}/TabDyes");
        yield return Step.Frames(Pause);
        yield return Step.Picture("trade-bag");
        // The row may not be there yet when the tab has opened. The press is tried only once it
        // is, and again until it succeeds.
        yield return new("the dye", static () => Row.Exists() && Hand.Press(Row.SceneObject));
        yield return new("the question how many", static () => IsOpen(Number));
        yield return Step.Frames(Pause);
        yield return Step.Picture("trade-number");
        yield return Step.Press($"{Number}/OkButton");
        yield return new("the end of the question", static () => IsGone(Number));
        yield return Step.Press($"{Bag}/CloseButton");
        // Waits for the resident: she must have put in at least one thing and be ready, or there
        // would be nothing to agree to.
        yield return new("her offer", static () => IsGone(Bag) && Trade is { readyStatusThem: true, itemsToReceive.Count: > 0 });
        yield return Step.Frames(Pause);
        yield return Step.Picture("trade-offers");

        yield return Agree();
        yield return Step.Frames(60);
        yield return Step.Picture("trade-done");
        yield return Step.Press($"{Result}/OkButton");
        // The trade must be over in the manager too, not only on the screen, before the next tour
        // begins.
        yield return new("the world", static () => IsGone(Result) && IsGone(Offers) && IsGone(LastLook) && IsGone(Card) && Trade is null);
    }

    /// <summary>
    /// Null while the bag is missing or has no row with the dye. It is searched anew at each use.
    /// </summary>
    private static UI_LazyListItem_TradeLobbyInventory? Row => CoreWindowManager.GetWindow(Bag).OrNull()?.SceneObject
        .GetAllInChildren<UI_LazyListItem_TradeLobbyInventory>().Find(static row => row.Data?.defID == Dye);

    /// <summary>Agrees to each question of the trade until both sides have got their things.</summary>
    private static Step Agree()
    {
        // The first frame in which another click is allowed. It lives as long as the step, across
        // its checks.
        int next = 0;
        return new("the swap", () =>
        {
            // Nothing is pressed until the other side is ready. Before the confirmation,
            // AgreeButton is pressed if the player isn't ready; during it, SwapButton is pressed
            // if the player hasn't answered yet. Only a press that succeeds starts the pause:
            // after one in frame 500, the next can come in frame 530, while a failed one is
            // repeated at the next check.
            if (Clock.FrameCount >= next && Trade is { readyStatusThem: true } trade
                && (trade.isConfirming ? trade.isAcceptedByMe is null && Hand.Press($"{LastLook}/SwapButton")
                    : !trade.readyStatusMe && Hand.Press($"{Offers}/AgreeButton")))
                next = Clock.FrameCount + Pause;
            // The clicks don't end the step; the window with the result does.
            return IsOpen(Result);
        });
    }
}
