using Tamsel.Engine;

namespace Tamsel.App;

internal sealed class FilmsTour : Tour
{
    internal override int Order => 900;

    internal override IEnumerable<Step> Steps()
    {
        foreach (var (land, level, film, length) in new[]
        {
            (LevelDefDefines.CITYULMORA, "", "Arrival", 14f),
            (LevelDefDefines.CITYULMORA, "65115", "Shoebox", 12f),
        })
        {
            yield return Step.Do("the way", () =>
            {
                if (RoomManager.instance!.CurrentLevelDefID != land)
                    RoomManager.instance.LoadLevel(land);
            });
            yield return LandsTour.At("the land", land);
            if (level.Length > 0)
                yield return Step.Do("the film", () => RoomManager.instance!.AddLevel(level));
            yield return new("its beginning", () => CinematicManager.instance!.TryPlayCutscene(film), 20);
            for (float at = 0.5f; at < length - 0.3f; at += 1.5f)
            {
                float time = at;
                yield return new($"{film} {time}", () => CinematicManager.instance!.CurrentlyPlayingCutscene.OrNull() is not { } playing
                    || playing.NormalizedPlaybackTime * length >= time, 40);
                yield return Step.Picture($"{film}-{time * 10:000}");
            }
            yield return new("its end", static () => !CinematicManager.instance!.IsCutsceneActive);
            if (level.Length > 0)
                yield return Step.Do("the end", () => RoomManager.instance!.RemoveLevel(level));
        }
    }
}
