/*
 * Looks for what doesn't hold in a game at rest, and returns it as a list of sentences. FindFaults
 * takes the logged errors, then checks the world, the creature, the server's records and, if
 * asked, the buttons of the HUD. It hands each of these steps the same callback, which fills one
 * list. The steps after CheckWorld aren't passive: they walk, jump, press keys and let the game
 * run on, so their order counts. CheckWorld only reads and goes first, the creature moves before
 * game and server are compared, and the windows are opened last.
 */
using System.Reflection;
using Tamsel.Protocol;

namespace Tamsel.RandomPlayer.Tests;

// What must always hold once the player is at rest.
internal sealed partial class RandomGame
{
    /// <summary>How faults begin that come from the log.</summary>
    private const string LogEntry = "the log has an error: ";

    /// <summary>
    /// Walks tries these keys in this order. Jumps makes one attempt for each, so a further key
    /// also means a further attempt with a longer walk.
    /// </summary>
    private static readonly Key[] _steps = [Key.W, Key.S, Key.A, Key.D];

    private List<string> FindFaults(bool triesButtons)
    {
        var faults = new List<string>();
        // Copying and clearing happen under one lock, so an error added under the same lock can't
        // get lost between the two. Repeated errors are told once. Errors logged during the checks
        // below aren't in this list.
        lock (_errors)
        {
            faults.AddRange(_errors.Distinct().Select(static error => LogEntry + error));
            _errors.Clear();
        }
        // A gift, a question or a film may have come in the last moment.
        if (!IsAtRest)
            Settle();
        // Settle may return without rest. The checks below use instances that they don't test for
        // null, so the search ends here and tells what is still going on.
        if (!IsAtRest)
        {
            faults.Add("the game doesn't come to rest: " + DescribeUnrest());
            return faults;
        }
        CheckWorld(Check);
        CheckCreature(Check);
        // The creature may just have walked through a gate.
        if (!IsAtRest)
            Settle();
        CheckServer(Check);
        if (triesButtons)
            CheckButtons(Check);
        return faults;

        void Check(bool holds, string fault)
        {
            // Callers build the text before the call, even if the check holds. The texts must
            // therefore cope with a good state too, in which there may be no talk, party or
            // definition to name.
            if (!holds)
                faults.Add(fault);
        }
    }

    /// <summary>
    /// This is called while things are unfinished, so the instances may be missing. OrNull and ?.
    /// then leave a gap in the text instead of throwing. Only the last 30 active buttons are named,
    /// which keeps the text short.
    /// </summary>
    private static string DescribeUnrest() =>
        $"open {string.Join(' ', OpenWindows)}, focus {CoreWindowManager.GetFocusedWindow().OrNull()?.Name}, loading {IsLoading}, "
            + $"logged in {NetworkManager.IsLoggedIn}, quick game {QuickGamesBase.instance.OrNull()?.Name}, "
            + $"level {RoomManager.instance.OrNull()?.CurrentLevelDefID}, "
            + $"HUD hidden {HideHUDCommand.HideCount}, keys {TamselInputManager.instance.OrNull()?.IsGameplayActionCategoryEnabled}, "
            + $"creature {Avatar_Local.instance.OrNull()?.BuildState}, talk {DescribeTalk()}, buttons "
            + string.Join(' ', Objects.All<IPointerClick>().Select(static one => one.SceneObject).Where(static one => one.Active).TakeLast(30)
                .Select(static one => $"{one.Parent.OrNull()?.Name}/{one.Name}"));

    /// <summary>
    /// Gives an empty text unless the dialog window exists and is open. Waiting for the next line
    /// is asked first, so it wins over waiting for an answer.
    /// </summary>
    private static string DescribeTalk() => CoreWindowManager.GetWindow<UI_Window_Dialog>().OrNull() is { IsOpen: true } talk
        ? $"{(talk.IsWaitingForNext ? "waits" : talk.IsWaitingForAnswer ? "asks" : "speaks")} "
            + string.Join(" / ", talk.SceneObject.GetAllInChildren<Label>().Select(static label => Markup.Strip(label.Text)))
        : "";

    private static void CheckWorld(Action<bool, string> check)
    {
        check(!HideHUDCommand.IsHidden(nameof(UI_Window_Chat)), "the chat is hidden");
        check(HideNamebarsCommand.HideCount == 0, "names are hidden");
        check(!IsInWorld || Atmosphere.Current.ShowsFog, "the fog is hidden");
        check(TamselInputManager.instance!.ControlsEnabled, "the keys are off");
        // The player may have chosen to steer in first person.
        bool isNeeded = TamselCamera.CurrentCameraMode != TamselCamera.CameraMode.FirstPersonNoCursor;
        // The two values are compared as a pair: in first person the cursor must be locked and
        // hidden, (true, false), in other modes free and visible, (false, true). A cursor that is
        // both locked and visible fails in either case.
        check((Cursor.IsLocked, Cursor.IsVisible) == (!isNeeded, isNeeded),
            $"the cursor is gone: locked {Cursor.IsLocked}, visible {Cursor.IsVisible}");
        check(!AudioSystem.IsMuted && !AudioSystem.IsPaused && TamselAudioManager.instance!.AudioListenerOverride.OrNull() is null,
            "the sound is off, or heard from elsewhere");
        check(Clock.TimeScale == 1, $"the time runs at another speed: {Clock.TimeScale}");
        check(CameraFader.Current.Alpha < 0.01f, "the screen is dark");
        // A blocker that doesn't exist fails too, as null doesn't match the pattern.
        check(UI_LoadingBlocker.instance.OrNull() is { IsVisible: false }, "the loading blocker stays");
        check(Scenes.Loaded.All(static scene => !scene.Name.Contains("Stage")), "the stage of a window stays");
        check(!BusyHold.IsPlayerBusy, "the player counts as busy");
        check(InteractionManager.instance!.CanInteract, "nothing can be used");
        // Rewards wait for the end of all talks.
        var talk = Objects.All<DialogueTreeController>().Find(static one => one.IsRunning);
        check(!talk.Exists(), $"a talk goes on: {talk.OrNull()?.Path}");
        check(!BorrowedView.IsTaken, "the view belongs to something else");
    }

    private void CheckCreature(Action<bool, string> check)
    {
        var creature = Avatar_Local.instance!;
        var eye = PlayerCamera.instance!.CachedCamera!.Transform;
        check(Vector3.Distance(creature.Transform.LocalScale, Vector3.One) < 0.01f,
            $"the creature has a wrong size: {creature.Transform.LocalScale}");
        // In a narrow place the camera may be close. The creature then fades, so that it doesn't hide everything.
        check(Vector3.Distance(eye.Position, creature.Transform.Position) < 2
            || creature.GetAllInChildren<Visual>().Any(static part => part.Enabled && part.SceneObject.Active), "the creature is invisible");
        var (walks, follows) = Walks(creature, eye);
        // The creature may stand where it is shut in, so it gets a second try from the entrance.
        // That only makes sense if the entrance belongs to the room the player is in now.
        if (!walks && _entrance.Room == NetworkManager.RoomID)
        {
            MoveTo(_entrance.Place, Quaternion.Identity);
            (walks, follows) = Walks(creature, eye);
        }
        check(walks, $"the creature can't walk: at {creature.Transform.Position}, {creature.MoverState}");
        // If the creature can't walk, the camera has nothing to follow, and the check above has
        // told that already. In modes other than WorldExterior the camera may stand still.
        check(follows || !walks || PlayerCamera.instance.Mode != PlayerCameraMode.WorldExterior, "the camera stands still");
        // Measured again after the walk, so a camera that was left behind on the way shows here.
        float away = Vector3.Distance(eye.Position, creature.Transform.Position);
        check(away < 16, $"the camera is far away: {away:0.0} m");
        // A swimming creature passes without a try. The text is built after Jumps has returned, so
        // it names the place of the last attempt.
        check(creature.AnimationInSwimming || Jumps(creature),
            $"the creature can't jump: at {creature.Transform.Position}, on ground {creature.IsGrounded}");
    }

    /// <returns>Whether the creature walks, and whether the camera follows it.</returns>
    private (bool Walks, bool Follows) Walks(Avatar_Local creature, Transform eye)
    {
        // The results add up over the keys: the creature may walk with W while the camera first
        // moves with S. Once both are true, the remaining keys are skipped.
        var (walks, follows) = (false, false);
        foreach (var key in _steps)
        {
            var (from, eyeFrom) = (creature.Transform.Position, eye.Position);
            PressFor(0.7f, key);
            Run(0.3f);
            walks |= Vector3.Distance(from, creature.Transform.Position) > 0.4f;
            follows |= Vector3.Distance(eyeFrom, eye.Position) > 0.2f;
            if (walks && follows)
                break;
            // The step may have led to something that takes the keys away, and the next one would
            // then prove nothing.
            if (!IsFree)
                Settle();
        }
        return (walks, follows);
    }

    private bool Jumps(Avatar_Local creature)
    {
        // There may be something above the creature, so it tries at several places.
        for (int attempt = 0; attempt < _steps.Length; attempt++)
        {
            if (!IsFree)
                Settle();
            // The number of the attempt is also the length of the walk: 0 s at first, so the
            // creature jumps on the spot, then 1 s with S, 2 s with A and 3 s with D.
            PressFor(attempt, _steps[attempt]);
            Run(0.5f);
            // Taken after a pause, so that the walk doesn't count. The highest point is followed
            // frame by frame, since the creature may be down again when the key is let go.
            float ground = creature.Transform.Position.Y, highest = ground;
            Hand.Hold(Key.Space);
            for (float passed = 0; passed < 0.5f; passed += FrameSeconds)
            {
                Frames();
                highest = Math.Max(highest, creature.Transform.Position.Y);
            }
            Hand.LetGo(Key.Space);
            Run(1.5f);
            // From a ground of 3.0, a highest point of 3.1 is no jump, but 3.3 is. The walk may
            // also have ended in water, which counts as well.
            if (highest - ground > 0.2f || creature.AnimationInSwimming)
                return true;
        }
        return false;
    }

    /// <summary>Game and server must agree about the player.</summary>
    private void CheckServer(Action<bool, string> check)
    {
        // The log of quests has no definition. Seeds of the greenhouse are only in the game.
        var known = User.Inventory.All.Where(static item => item.ItemType != ItemType.LinearQuestCompletion
            && item.Def?.defName?.StartsWith("Seed_", StringComparison.Ordinal) != true)
            .ToDictionary(static item => item.Id,
                static item => $"{item.Def?.defName ?? item.defID} x{item.GetComponent<QuantityItemComponent>()?.value ?? 1}");
        // Filled by the work on the server and compared after it. If OnServerIfThere finds no
        // player, they keep these values and the comparison goes on with them.
        var (bag, quests) = (new Dictionary<string, string>(), new Dictionary<string, int>());
        var (isBusy, isTrading, place, level, members) = (false, false, Vector3.Zero, "", 0);
        OnServerIfThere(player =>
        {
            // Enum.GetValues repeats a value that has two names, hence Distinct. The type left out
            // here is left out of the game's list as well, or its items would show as differences.
            foreach (var item in Enum.GetValues<ItemType>().Distinct().Where(static type => type != ItemType.LinearQuestCompletion)
                .SelectMany(type => Part<Tamsel.Server.Items>().Of(player.Uuid, type)))
            {
                // The two sides are compared as strings, so this must keep the form of the game's
                // text above.
                bag[item.Id] = $"{BaseDef.GetDef(item.DefId)?.defName ?? item.DefId} x{item.Quantity}";
                // Quests of events end with their last day.
                if (item.Type == ItemType.Quest && Part<PlayerQuests>().Knows(player, item.DefId)
                    && Part<PlayerQuests>().ObjectiveOf(player, item.DefId, -1) is { } objective)
                    quests[item.DefId] = objective;
            }
            (isBusy, place, level) = (Part<Rooms>().IsBusy(player), player.Place.Position, player.Room?.LevelDefId);
            // Asks about all players, so a trade that still holds only somebody else shows too.
            isTrading = Part<Players>().All.Any(one => Part<Trades>().IsTrading(one.Uuid));
            var parties = (List<Party>)typeof(Parties).GetField("_all", BindingFlags.NonPublic | BindingFlags.Instance)!.GetValue(Part<Parties>())!;
            // No party gives 0, as on the game's side below. The list comes from a private field
            // found by its name, so renaming that field fails only when this runs.
            members = parties.Find(party => party.Players.Contains(player))?.Members.Length ?? 0;
        });
        // An id that only one side has gives null on the other, and so differs too. An item with
        // x2 in the game and x1 on the server is told once, with both texts.
        string[] different = [.. known.Keys.Union(bag.Keys).Where(id => known.GetValueOrDefault(id) != bag.GetValueOrDefault(id))
            .Select(id => $"game {known.GetValueOrDefault(id)}, server {bag.GetValueOrDefault(id)}")];
        check(different.Length == 0, $"the bag differs: {string.Join(" / ", different.Take(4))}");
        check(members == (GroupTeamManager.currentGroupMembers?.Count ?? 0),
            $"the party differs: game {GroupTeamManager.currentGroupMembers?.Count}, server {members}");
        check(!isBusy, "the player counts as busy on the server");
        check(!isTrading, "a trade goes on without the player");
        check(level == RoomManager.instance!.CurrentLevelDefID, $"the server has the player elsewhere: in {level}");
        // The creature has just walked and jumped, so this also shows whether its moves have
        // reached the server.
        check(Vector3.Distance(place, Avatar_Local.instance!.Transform.Position) < 1,
            $"the server has another place: {place}, game {Avatar_Local.instance.Transform.Position}");
        foreach (var (quest, objective) in quests)
        {
            int shown = QuestManager.instance!.ObjectiveOf(quest, -1);
            // With 3 on the server, the game must show 3 as well, or -1 if it counts the quest as
            // completed.
            check(shown == objective || shown == -1 && QuestManager.instance.GetQuestCompleted(quest),
                $"a quest differs: {BaseDef.GetDef(quest)?.defName}, game {shown}, server {objective}");
        }
        bool isElsewhere = quests.Keys.Any(static quest => BaseDef.GetDef(quest)?.GetComponent<QuestDefComponent>() is { } one
            && !one.baseRooms.DefIDs.Contains(Island));
        // It is a fault only if the game shows no quest at all, the player is on the Island, and
        // none of the quests on the server belongs solely to other rooms.
        check(QuestManager.instance!.PrimaryQuest is not null || QuestManager.instance.SecondaryQuests.Count > 0 || level != Island || isElsewhere,
            "there is nothing to do next: " + string.Join(", ", quests.Select(static one => $"{BaseDef.GetDef(one.Key)?.defName} at {one.Value}")));
        CheckHome(check);
    }

    private void CheckHome(Action<bool, string> check)
    {
        // Only the player's own home is compared, and only once its things are set up.
        if (SanctuaryController.instance.OrNull() is not { hasInitialized: true } home || !SanctuaryManager.mySanctuary)
            return;
        string[] placed = OnServer(() => Part<Homes>().Of(User.UUID)!.Placements.Keys.ToArray());
        string[] seen = [.. home.sanctuaryObjectsInScene.Where(static one => one.Exists() && one.inventoryId.Length > 0 && !one.isDefault)
            .Select(static one => one.inventoryId)];
        // Compared as sets, so order doesn't matter. The two counts in the text can be equal, as
        // with 3 and 3, when the ids differ.
        check(placed.ToHashSet().SetEquals(seen), $"the home differs: {seen.Length} things, on the server {placed.Length}");
    }

    /// <summary>Each button and key of the HUD opens its window, and the window closes again.</summary>
    private void CheckButtons(Action<bool, string> check)
    {
        foreach (var (key, button, window) in _ways)
        {
            // A window without a key has Key.None and is tried by its button only. Otherwise it is
            // opened and closed twice, once for each way.
            if (key != Key.None)
                CheckWindow(check, $"{key}", window, () => Press(key));
            CheckWindow(check, button, window, () => Soon(() => Hand.Press($"UI_Window_HUD/{button}")));
        }
    }

    private void CheckWindow(Action<bool, string> check, string way, string window, Action open)
    {
        bool opens = false;
        // A gift or a question may come at the same time.
        for (int attempt = 0; attempt < 3 && !opens; attempt++)
        {
            // Up to three attempts. Settling before a new one clears away what came in between.
            if (attempt > 0)
                Settle();
            open();
            opens = Soon(() => CoreWindowManager.GetWindow(window).OrNull() is { IsOpen: true });
        }
        check(opens, $"{way} doesn't open {window}");
        // Several windows may lie on top of each other, so closing is tried up to six times. The
        // item popup is closed by its own button, and Escape is pressed only if that button can't
        // be.
        for (int i = 0; i < 6 && OpenWindows.Count > 0; i++)
        {
            if (!Hand.Press("UI_Window_ItemPopup/ButtonA"))
                Press(Key.Escape);
            Soon(static () => OpenWindows.Count == 0, 1);
        }
        check(OpenWindows.Count == 0, $"{window} stays open after {way}");
        // The next way begins right after this, and its click would be lost while buttons don't
        // accept any.
        Soon(static () => IsFree && KxButton.AcceptsClicks, 1);
        Run(0.3f);
    }
}
