using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Watches the short films of the quests. Together with other tours, only how new players arrive, and skips it.</summary>
internal sealed class FilmsTour : Tour
{
    private sealed record Film(string Land, string Scene, string Name, float Seconds);

    /// <summary>The scenes are those of the films' levels. The first film stands on the island.</summary>
    private static readonly Film[] _films =
    [
        new(LevelDefDefines.CITYULMORA, "", "Arrival", 14), new(LevelDefDefines.CITYULMORA, "65115", "Shoebox", 12),
        new(LevelDefDefines.FERNHOLLOW, "65110", "SheepLeaves", 12), new(LevelDefDefines.FERNHOLLOW, "65111", "SheepStays", 11),
        new(LevelDefDefines.EMBERCOAST, "65112", "BasaltSees", 15), new(LevelDefDefines.EMBERCOAST, "65113", "RightClock", 18),
    ];

    /// <summary>This tour begins on the island, before any other leaves it.</summary>
    internal override int Order => 43;

    private static CinematicManager Films => CinematicManager.instance!;

    internal override IEnumerable<Step> Steps()
    {
        foreach (var film in _films.Take(IsAlone ? _films.Length : 1))
        {
            if (RoomManager.instance!.CurrentLevelDefID != film.Land)
                yield return Step.Do("the way", () => RoomManager.instance.LoadLevel(film.Land));
            yield return LandsTour.At("the land", film.Land);
            if (film.Scene.Length > 0)
                yield return Step.Do("the scene", () => RoomManager.instance.AddLevel(film.Scene));
            yield return new(film.Name, () => Films.TryPlayCutscene(film.Name), 20);
            for (float time = IsAlone ? 0.5f : 2; time < (IsAlone ? film.Seconds : 3); time += 1.5f)
            {
                float wanted = time;
                yield return new($"{wanted} s of it", () =>
                    Films.CurrentlyPlayingCutscene.OrNull() is not { PlaybackState: CutscenePlaybackState.Playing } now
                    || now.NormalizedPlaybackTime * film.Seconds >= wanted, 40);
                yield return Step.Picture($"{film.Name}-{wanted * 10:000}");
            }
            if (!IsAlone)
                yield return Step.Do("its end", static () => Films.TrySkipCutscene());
            yield return CutsceneTour.End;
            if (film.Scene.Length > 0)
                yield return Step.Do("the empty scene", () => RoomManager.instance.RemoveLevel(film.Scene));
        }
    }
}
