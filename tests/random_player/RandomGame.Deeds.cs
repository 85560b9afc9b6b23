/*
 * Carries out what a random player does next, with a number as the seed, so that the same number
 * in the same state leads to the same choices. Do picks a deed by weight, runs its method with the
 * seeded Random and then lets some frames pass. The deeds act through simulated input or the
 * game's own calls, with Run and Frames in between to let the game go on. Do picks without regard
 * to whether a deed is possible, so a deed that needs a free player checks that itself and
 * otherwise does nothing. Tell records the choices along the way.
 */
using System.Globalization;

namespace Tamsel.RandomPlayer.Tests;

// What the player does.
internal sealed partial class RandomGame
{
    /// <summary>Buttons that end the program, leave it for a browser, or belong to developers. Logging out is a deed of its own.</summary>
    private static readonly string[] _never = ["Quit", "LogOut", "Logout", "Gallery", "Console", "StorePage"];

    /// <summary>The windows of the HUD, with their keys and buttons.</summary>
    private static readonly (Key Key, string Button, string Window)[] _ways =
    [
        (Key.O, "SettingsButton", nameof(UI_Window_Settings)),
        (Key.C, "CustomizeButton", nameof(UI_Window_CreatureCustomization)),
        (Key.P, "SocialButton", nameof(UI_Window_Social)),
        (Key.I, "InventoryButton", nameof(UI_Window_Inventory)),
        (Key.N, "NotificationsButton", nameof(UI_Window_Notifications)),
        (Key.K, "SketchesButton", nameof(UI_Window_Inspirations)),
        (Key.U, "AstralShopButton", nameof(UI_Window_AstralShop_v2)),
        (Key.X, "EmoteWheelButton", nameof(UI_Window_AvatarActionWheel)),
        (Key.V, "SelfieButton", nameof(UI_Window_SelfieMode)),
        (Key.None, "WorldMapButton", nameof(UI_Window_QuickTravel)),
        (Key.None, "SeasonPassButton", nameof(UI_Window_SeasonPassChallenges)),
    ];

    /// <summary>
    /// Must stay below _ways, because static fields are initialized in the order of the text and
    /// this one reads it. Keys that are listed more than once are drawn more often: Escape has
    /// three times the chance of Tab.
    /// </summary>
    private static readonly Key[] _keys =
    [
        .. _ways.Select(static way => way.Key).Where(static key => key != Key.None), Key.M, Key.T, Key.J, Key.E, Key.B, Key.R, Key.Tab, Key.Space,
        Key.Enter, Key.Enter, Key.Escape, Key.Escape, Key.Escape, Key.UpArrow, Key.DownArrow, Key.LeftArrow, Key.RightArrow, Key.Digit1, Key.Digit2,
        Key.F1, Key.Delete,
    ];

    private static readonly string[] _lands = [Island, LevelDefDefines.MARKETPORT, LevelDefDefines.FERNHOLLOW, LevelDefDefines.EMBERCOAST];

    /// <summary>In the sea before the island.</summary>
    private static readonly Vector3 _sea = new(0, 0.2f, -45);

    /// <summary>
    /// The weights add up to 144, so PressKey has a chance of 26 in 144, about 18 percent. Changing
    /// a weight or the order, or adding a deed, changes what an old number leads to. The method
    /// names are also the names that Do accepts, so renaming a method breaks recorded deeds such as
    /// "Travel:3".
    /// </summary>
    private (int Weight, Action<Random> Act)[] Deeds =>
    [
        (26, PressKey), (10, PressButton), (14, Fiddle), (9, Walk), (4, Turn), (3, Glide), (2, Swim), (14, Use), (6, Answer), (2, Write), (4, Travel),
        (2, Decorate), (2, PlayGame), (1, WinGame), (2, GoToGame), (2, UsePad), (2, Touch), (1, LogOut),
        (2, BeInvited), (1, BeBrought), (2, BeCalled), (2, BeAskedForTrade), (2, GetGift), (1, GetLevel), (2, HearNews),
        (2, BeWrittenTo), (2, LoseLine), (3, WaitForLine), (1, SeeMidnight),
        (3, LeadParty), (4, Trade), (2, Visit), (3, SeeFriendUse), (6, FollowQuest),
    ];

    /// <param name="deed">A number, which decides what is done and all about it. With a name before it, such as "Travel:3", only the rest.</param>
    private void Do(string deed)
    {
        // "Travel:3" gives a name and a number, "3" only the number. The last word is the seed in
        // both cases.
        string[] words = deed.Split(':');
        // Neighbouring seeds begin with nearly the same numbers.
        var random = new Random(unchecked((int)(uint.Parse(words[^1], CultureInfo.InvariantCulture) * 2654435769u) ^ 0x5bd1e995));
        Tell($"\n{deed}");
        // Most players close what they have opened.
        if (!IsLoading && !IsFree && random.Next(2) == 0)
            Close();
        // Drawn even if the deed is named, so that the random numbers after it stay the same. If 3
        // leads to Travel, "Travel:3" travels in the same way.
        int chosen = random.Next(Deeds.Sum(static one => one.Weight));
        // Takes the weights off the drawn number until it falls below zero. A draw of 30 is 4
        // after PressKey and -6 after PressButton, so PressButton is chosen. A name that is not in
        // the list throws.
        var act = words.Length > 1 ? Deeds.First(one => one.Act.Method.Name == words[0]).Act
            : Deeds.First(one => (chosen -= one.Weight) < 0).Act;
        Tell(act.Method.Name);
        act(random);
        // Once in three times only 1 to 3 frames pass, so the next deed can meet something half
        // done. Otherwise it is 5 to 59.
        int frames = random.Next(3) == 0 ? random.Next(1, 4) : random.Next(5, 60);
        Tell($"{frames} frames");
        Frames(frames);
    }

    private void Close()
    {
        Tell("Close");
        // Gives up after eight tries, since something may be open that neither these buttons nor
        // Escape will close.
        for (int i = 0; i < 8 && !IsFree && !IsLoading; i++)
        {
            // Escape is pressed only if none of these buttons could be.
            if (!PressFirst("NextButton", "ButtonA", "OkButton", "Answer0"))
                Press(Key.Escape);
            Run(0.5f);
        }
    }

    /// <summary>
    /// Holds all the keys together, not one after another. Without any keys it only lets the time
    /// pass, which Walk relies on.
    /// </summary>
    private static void PressFor(float seconds, params ReadOnlySpan<Key> keys)
    {
        foreach (var key in keys)
            Hand.Hold(key);
        Run(seconds);
        foreach (var key in keys)
            Hand.LetGo(key);
    }

    private void PressKey(Random random)
    {
        var key = _keys[random.Next(_keys.Length)];
        Tell($"{key}");
        PressFor(random.Next(1, 5) * FrameSeconds, key);
    }

    private void PressButton(Random random)
    {
        // The names are looked for in the whole path, so a button below an object with such a name
        // is left out too. Upper and lower case matter.
        var buttons = Objects.All<IPointerClick>().Select(static one => one.SceneObject)
            .Where(static one => one.Active && !_never.Any(one.Path.Contains)).ToList();
        // A button may refuse to be pressed, and the same one may be drawn again. After ten
        // refusals nothing has been pressed.
        for (int attempt = 0; attempt < 10 && buttons.Count > 0; attempt++)
        {
            var button = buttons[random.Next(buttons.Count)];
            if (!Hand.Press(button))
                continue;
            Tell(string.Join('/', button.Path.Split('/').TakeLast(4)));
            return;
        }
    }

    /// <summary>Stays with what is open, and tries its buttons. Without a window, opens one.</summary>
    private void Fiddle(Random random)
    {
        if (IsFree)
        {
            var (key, button, _) = _ways[random.Next(_ways.Length)];
            Tell(button);
            if (key == Key.None)
                Hand.Press(button);
            else
                Press(key);
            // Gives the window time to open before its buttons are looked for.
            Run(1);
        }
        for (int i = random.Next(3, 12); i > 0; i--)
        {
            PressButton(random);
            // The different waits let the next press meet the window at different moments after
            // the last one.
            Run(random.Next(3) switch { 0 => 0.1f, 1 => 0.35f, _ => 0.8f });
            if (random.Next(8) == 0)
                Write(random);
        }
    }

    /// <summary>
    /// Each key is held with a chance of one in three, so opposite keys can be down together. In
    /// about 9 percent of the cases, two thirds to the sixth power, the player just stands there.
    /// </summary>
    private void Walk(Random random) =>
        PressFor(0.2f + 3 * random.NextSingle(),
            [.. new[] { Key.W, Key.A, Key.S, Key.D, Key.Space, Key.LeftShift }.Where(_ => random.Next(3) == 0)]);

    /// <summary>Drags the mouse, which turns the camera.</summary>
    private void Turn(Random random)
    {
        var button = random.Next(2) == 0 ? MouseButton.Left : MouseButton.Right;
        var from = new Vector2(random.Next(300, 900), random.Next(200, 500));
        // The mouse has to arrive a frame before the button goes down. Otherwise the way from its
        // old place would be part of the drag.
        Hand.PointAt(from);
        Frames();
        Hand.Hold(button);
        for (int i = 1; i < 6; i++)
        {
            Frames();
            // Each step is measured from the start, not from the step before. The fifth reaches at
            // most 200 to the side, so x stays between 100 and 1094.
            Hand.PointAt(from + i * new Vector2(random.Next(-40, 40), random.Next(-15, 15)));
        }
        Hand.LetGo(button);
    }

    /// <summary>
    /// Needs a local avatar, which the deeds here make sure of through IsFree.
    /// </summary>
    private static void MoveTo(Vector3 place, Quaternion turn)
    {
        Avatar_Local.instance!.Teleport(place, turn);
        Run(0.4f);
    }

    private void Glide(Random random)
    {
        // The inside of the greenhouse is 500 m above the land. Whoever left it through the roof would fall for minutes.
        if (!IsFree || SanctuaryGreenHouse.instance.OrNull() is { insideGreenhouse: true })
            return;
        MoveTo(Avatar_Local.instance!.Transform.Position + new Vector3(0, random.Next(4, 20), 0), Quaternion.Identity);
        PressFor(1 + random.NextSingle(), Key.Space);
    }

    private void Swim(Random random)
    {
        // The place in the sea is given in the island's coordinates and means nothing in another
        // room.
        if (!IsFree || RoomManager.instance!.CurrentLevelDefID != Island)
            return;
        MoveTo(_sea, Quaternion.Identity);
        Walk(random);
    }

    /// <summary>
    /// Where the player was before going to the first thing in a room. The way to a thing leads through walls, so it may end in a place that is
    /// too narrow to walk.
    /// </summary>
    private (int Room, Vector3 Place) _entrance;

    /// <summary>Goes to something and uses what E offers.</summary>
    private void Use(Random random)
    {
        var things = IsFree ? Usable() : [];
        if (things.Count > 0)
            Use(things[random.Next(things.Count)], random);
    }

    private static List<Interactable> Usable() =>
        [.. Objects.All<Interactable>().Where(static one => one.SceneObject.Active && one.Enabled && !one.isTarget)];

    private void Use(Interactable thing, Random random)
    {
        Tell(string.Join('/', thing.Path.Split('/').TakeLast(3)));
        // Written before the first move in a room and then kept, since later uses start from
        // places that earlier moves have chosen.
        if (_entrance.Room != NetworkManager.RoomID)
            _entrance = (NetworkManager.RoomID, Avatar_Local.instance!.Transform.Position);
        // Without its height, the camera's direction stays level. The player is then put 0.9
        // before the thing, looking the same way as the camera.
        var ahead = (PlayerCamera.instance!.CachedCamera!.Transform.Forward with { Y = 0 }).Normalized();
        MoveTo(thing.Transform.Position - ahead * 0.9f + new Vector3(0, 0.3f, 0), Rotations.Look(ahead));
        // The game may offer another thing than the one gone to, or none. What it offers decides
        // how long E is held.
        var offered = InteractionManager.instance!.PrimaryInteractable;
        Tell($"({offered.OrNull()?.Name})");
        // A timer of 2 seconds means holding E for 2.7, and nothing offered counts as 0. Once in
        // four times E is let go after 0.3 seconds, whatever the timer needs.
        PressFor(random.Next(4) == 0 ? 0.3f : 0.7f + (offered.OrNull()?.interactTimer ?? 0), Key.E);
    }

    private void Answer(Random random)
    {
        for (int i = random.Next(1, 6); i > 0; i--)
        {
            // A dialog may have fewer than four answers, so NextButton is tried if the drawn one
            // cannot be pressed.
            if (CoreWindowManager.GetWindow<UI_Window_Dialog>().OrNull() is { IsOpen: true })
                PressFirst($"Answer{random.Next(4)}", "NextButton");
            else
                PressFirst(random.Next(2) == 0 ? "YesButton" : "NoButton", "OkButton");
            Run(0.6f);
        }
    }

    /// <summary>
    /// Besides plain words there are a negative number, a placeholder and a tag, which can upset
    /// code that parses, formats or displays the text.
    /// </summary>
    private void Write(Random random) => Hand.Type(new[] { "a", "12", "-3", "rug", "%§{0}", "<b>" }[random.Next(6)]);

    private void Travel(Random random)
    {
        // IsFree is not asked for, so a journey can begin while a window is open.
        if (IsLoading || !NetworkManager.IsLoggedIn)
            return;
        // With four lands, 0 to 3 load one of them, 4 asks for the player's own sanctuary, 5
        // presses the map's button and 6 that of the sanctuary.
        int where = random.Next(_lands.Length + 3);
        Tell($"to {where}");
        if (where < _lands.Length)
            RoomManager.instance!.LoadLevel(_lands[where]);
        else if (where == _lands.Length)
            SanctuaryXtHandler.RequestJoinMySanctuary().FireAndForget();
        else
            Hand.Press(where == _lands.Length + 1 ? "WorldMapButton" : "SanctuaryButton");
    }

    private void Decorate(Random random)
    {
        if (!IsFree || SanctuaryController.instance.OrNull() is not { hasInitialized: true } home || !SanctuaryManager.mySanctuary)
            return;
        UI_Window_SanctuaryDecorate.OpenWindow();
        Run(1.5f);
        var things = User.Inventory.GetAllOfType(ItemType.Furniture).Where(thing => IsOffered(thing, home.isInterior)).ToList();
        // Editing can end in between, so the state is checked again before each thing.
        for (int i = random.Next(1, 5); i > 0 && home.currentState == SanctuaryController.EState.Edit; i--)
        {
            var thing = things[random.Next(things.Count)];
            Tell(thing.Def!.defName!);
            if (home.ItemIsEquipped(thing))
                home.RemoveFromUI(thing);
            else
                home.SpawnFromUI(thing, false);
            Run(random.NextSingle());
            Turn(random);
        }
    }

    /// <summary>Whether the list for decorating has this thing. It has no buildings, and outside no wallpapers and floors.</summary>
    private static bool IsOffered(global::Item thing, bool isInside)
    {
        // For wallpapers and floors only the place decides, and the components below are not
        // looked at. A thing without a category goes on to those checks.
        if (SanctuaryController.IsRoomMaterial(thing.GetDefComponent<SanctuaryItemCategoryDefComponent>()?.category))
            return isInside;
        return thing.GetDefComponent<SanctuaryItemDefComponent>() is not null
            && thing.GetDefComponent<SanctuaryItemGetModelDefComponent>() is not null;
    }

    /// <summary>Goes to a large game.</summary>
    private void GoToGame(Random random)
    {
        if (!IsFree)
            return;
        // Sorted, so that a number leads to the same game in whatever order the facts hold them.
        string[] games = [.. Part<WorldFacts>().Minigames.Order()];
        string game = games[random.Next(games.Length)];
        Tell(game);
        MinigameXtHandler.RequestJoin(game);
        Run(random.Next(4));
    }

    /// <summary>
    /// Only starts the game, so that the deeds after it happen while it is open.
    /// </summary>
    private void PlayGame(Random random) => StartQuickGame(random);

    /// <returns>The bundle of the game, or null if none can be started now.</returns>
    private string? StartQuickGame(Random random)
    {
        if (!IsFree)
            return null;
        var games = BundleIDChartData.AllDefs.Where(static def => def.defName?.StartsWith("QuickGame_", StringComparison.Ordinal) == true).ToList();
        var game = games[random.Next(games.Count)];
        Tell(game.defName!);
        // The first interactable serves as the object the game is started from, so the room must
        // have at least one.
        QuickGamesBase.Start(game.defID!, Objects.All<Interactable>()[0].SceneObject, pays: false);
        Run(1.5f);
        return game.GetComponent<BundleIDDefComponent>()!.BundleID;
    }

    /// <summary>Plays a quick game to its end.</summary>
    private void WinGame(Random random)
    {
        // The player for a game is the one whose name is the last part of the bundle. If there is
        // none, the game has been started all the same and stays open.
        if (StartQuickGame(random) is not { } bundle || QuickGamePlayer.All.FirstOrDefault(one => bundle.EndsWith($"/{one.Name}")) is not { } player)
            return;
        Hand.Press("PlayButton");
        // A game may never reach its results, so this stops after 60 seconds of game time, counted
        // in frames, or when the game is gone.
        for (float left = 60; left > 0 && QuickGamesBase.instance.OrNull() is { } game
            && game.QuickGamesState != QuickGamesBase.EQuickGamesState.RESULTS; left -= FrameSeconds)
        {
            if (game.QuickGamesState == QuickGamesBase.EQuickGamesState.PLAYING)
                player.Play(game, wins: true);
            Frames();
        }
        player.Hold();
    }

    private void UsePad(Random random)
    {
        // Draws from 0 up to and including Right. Buttons with a higher value are never pressed.
        var button = (PadButton)random.Next((int)PadButton.Right + 1);
        Tell($"{button}");
        Hand.Hold(button);
        Hand.Push(PadAxis.LeftY, random.Next(-1, 2));
        Run(0.1f + random.NextSingle());
        // Without letting go and setting the stick back to 0, the following deeds would run with
        // both still in use.
        Hand.LetGo(button);
        Hand.Push(PadAxis.LeftY, 0);
    }

    private void Touch(Random random)
    {
        var place = new Vector2(random.Next(0, 1280), random.Next(0, 720));
        Tell($"{place}");
        // Frames pass between the three events, so that the game handles each on its own and sees
        // a finger that stays down for a while.
        Devices.Send(InputEvent.TouchDown(0, place));
        Frames(random.Next(1, 10));
        Devices.Send(InputEvent.TouchMove(0, place + new Vector2(random.Next(-100, 100), 0)));
        Frames();
        Devices.Send(InputEvent.TouchUp(0));
    }

    private void LogOut(Random random)
    {
        if (!IsFree || _isTomorrow)
            return;
        UI_Window_Settings.OpenWindow();
        Run(1);
        // The window's name is part of the path, so that no other button with this name is
        // pressed.
        Hand.Press("UI_Window_Settings/LogOutButton");
        Run(1);
        // Settle follows in two of three cases, and only if the question was really answered.
        // Otherwise the next deed starts from wherever logging out has led.
        if (Hand.Press("UI_Window_YesNoPopup/YesButton") && random.Next(3) > 0)
            Settle();
    }
}
