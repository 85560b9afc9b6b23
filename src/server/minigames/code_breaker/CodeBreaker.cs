/*
 * Handles the messages that players of a code breaker send, from starting a level to guessing its
 * code. Handle finds the game by the player's room and passes the message to Start or Guess. No
 * round stays in memory between messages: Guess has Find rebuild it from its row, lets it judge
 * the guess, and saves it again. A guess therefore needs an earlier Start, and is refused without
 * one. Reward runs only for the new guess that solves the code, and updates scores, open levels
 * and prizes.
 */
using System.Text.Json;
using Server;

namespace Tamsel.Server;

/// <summary>
/// Runs the code breaker: thinks up the secret codes, answers guesses, and keeps scores and open levels. Clients hear of a code only
/// when its level is lost. The rounds are in the store, so players who have lost the connection come back to theirs, also on another server.
/// </summary>
[ServerPart]
internal sealed class CodeBreaker
{
    private const int MostStars = 3;

    private readonly Store _store;
    private readonly UserVars _variables;
    private readonly RoundPrizes _prizes;
    private readonly Season _season;
    private readonly TimeProvider _time;

    public CodeBreaker(Store store, UserVars variables, RoundPrizes prizes, Season season, Minigames games, TimeProvider time)
    {
        (_store, _variables, _prizes, _season, _time) = (store, variables, prizes, season, time);
        games.Received += Handle;
    }

    private void Handle(Player player, Room room, string[] words)
    {
        // Start divides by the number of levels and Reward indexes them, so a game without levels
        // is ignored here.
        if (!player.Content.CodeBreakers.TryGetValue(room.LevelDefId, out var game) || game.Levels is not { Count: > 0 } levels)
            return;
        switch (words[0])
        {
            // Indexes past the last level begin again from the first: with 10 levels, 12 starts
            // level 2. Negative ones are ignored, as their remainder could be negative.
            case CodeBreakerCommands.StartLevel
                when Minigames.Read(words, static data => new CodeBreakerGoToLevelMessage(data)) is { LevelIndex: >= 0 } wanted:
                Start(player, room.LevelDefId, game, levels, wanted.LevelIndex % levels.Count);
                break;
            case CodeBreakerCommands.Guess when Minigames.Read(words, static data => new CodeBreakerGuessRequest(data)) is { } guess:
                Guess(player, room.LevelDefId, game, guess);
                break;
            case CodeBreakerCommands.SetUnlockedLevel
                when player.IsDeveloper && Minigames.Read(words, static data => new CodeBreakerUnlockRequest(data)) is { } last:
                _variables.Set(player, game.LevelsUnlockedUserVarDefId, Math.Clamp(last.LevelIndex, 0, levels.Count));
                break;
        }
    }

    private void Start(Player player, string level, CodeBreakerFacts game, List<CodeBreakerLevelFacts> levels, int index)
    {
        // The variable holds the highest index that may be played, so 0 opens just the first
        // level.
        if (index > _variables.Get(player.Uuid, game.LevelsUnlockedUserVarDefId))
        {
            Minigames.Tell(player, new CodeBreakerGoToLevelMessage(CodeBreakerGoToLevelMessage.Refused));
            return;
        }
        Save(player, level, new CodeBreakerRound(index, levels[index], _time.GetTimestamp()));
        Minigames.Tell(player, new CodeBreakerGoToLevelMessage(index));
    }

    /// <summary>
    /// Replaces the player's earlier round of this level, so starting it again discards the old
    /// code and tries.
    /// </summary>
    private void Save(Player player, string level, CodeBreakerRound round) => _store.Run(
        "INSERT OR REPLACE INTO saved_games (owner, level, state) VALUES (?, ?, ?)", player.Uuid, level, JsonSerializer.Serialize(round.Stored));

    private CodeBreakerRound? Find(Player player, string level, CodeBreakerFacts game)
    {
        var state = _store.First("SELECT state FROM saved_games WHERE owner = ? AND level = ?",
            static row => JsonSerializer.Deserialize<CodeBreakerRound.State>(row.GetString(0)), player.Uuid, level);
        // The definition may have changed since the round was stored. If the level is gone or its
        // code has another length, the round counts as lost.
        return state is not null && game.Levels!.ElementAtOrDefault(state.Index) is { } facts && facts.CodeLength == state.Secret.Length
            ? new CodeBreakerRound(state, facts, game) : null;
    }

    private void Guess(Player player, string level, CodeBreakerFacts game, CodeBreakerGuessRequest guess)
    {
        if (Find(player, level, game) is not { } round)
        {
            // The server has forgotten the level.
            Minigames.Tell(player, new CodeBreakerGoToLevelMessage(CodeBreakerGoToLevelMessage.Refused));
            return;
        }
        // A repeat of the last guess returns false but keeps the answers from the replay, so they
        // are sent again. An impossible guess leaves no answers, and the player hears nothing.
        bool isNew = round.Guess(guess, _time.GetElapsedTime(round.Start).TotalMilliseconds, game);
        foreach (var answer in round.Answers)
            Minigames.Tell(player, answer);
        if (isNew && round.Score is { } score)
            Reward(player, level, game, round, score);
        else if (round.Answers.Count > 0)
        {
            // The news of the prize was lost together with the answers. The prize itself comes only once.
            foreach (var (thing, count) in round.Prizes)
                player.Send(XtCmd.MinigamePrize, new MinigamePrizeMessage(thing, count, given: true, round.Index, round.Stars));
        }
        // This must come after Reward, which sets the prizes that are stored with the round.
        if (isNew)
            Save(player, level, round);
    }

    private void Reward(Player player, string level, CodeBreakerFacts game, CodeBreakerRound round, int score)
    {
        var facts = game.Levels![round.Index];
        long best = _variables.Get(player.Uuid, game.ScoreUserVarDefId, round.Index);
        // Must be worked out before the new score overwrites the best one.
        bool hadAllStars = CodeBreakerRules.Stars(best, facts.OneStarScore, facts.TwoStarScore, facts.ThreeStarScore) == MostStars;
        if (score > best)
        {
            // The total grows only by the improvement: with a best of 300 and a total of 1000, a
            // score of 500 makes it 1200.
            long total = _variables.Get(player.Uuid, game.ScoreUserVarDefId, CodeBreakerRules.PlaceOfTotal) + score - best;
            _variables.Set(player, game.ScoreUserVarDefId, score, round.Index);
            _variables.Set(player, game.ScoreUserVarDefId, total, CodeBreakerRules.PlaceOfTotal);
        }
        // Winning an earlier level again must not lower the variable.
        if (round.Index >= _variables.Get(player.Uuid, game.LevelsUnlockedUserVarDefId))
            _variables.Set(player, game.LevelsUnlockedUserVarDefId, round.Index + 1);
        _season.Count(player, AchievementActionType.CompleteLevel, tags: AchievementTag.Game);

        // Both ends of a range belong to it, and the first matching entry wins.
        var rewards = (game.LevelRewards ?? []).Find(rewards => rewards.IsRange
            ? rewards.LevelIndex <= round.Index && round.Index <= rewards.EndLevelIndex
            : rewards.LevelIndex == round.Index);
        if (rewards is null || !player.Content.GamePrizes.TryGetValue(level, out var prizes))
            return;
        // The last case also covers a win whose score earns no star.
        int prize = round.Stars switch
        {
            MostStars when hadAllStars => rewards.ThreeStarReplayRewardIndex,
            MostStars => rewards.ThreeStarRewardIndex,
            2 => rewards.TwoStarRewardIndex,
            _ => rewards.OneStarRewardIndex,
        };
        // Only the first table of the list is used. An index outside the lists, or an empty list,
        // gives no prize.
        if (prizes.ElementAtOrDefault(prize) is [var table, ..])
        {
            round.Prizes = [.. _prizes.Give(player, table, round.Index, round.Stars)
                .Select(static given => new AmountFacts(given.ItemDefId, given.ItemCount))];
        }
    }
}
