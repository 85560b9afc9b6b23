/// <summary>A song for <see cref="PianoController"/>: bars of beats, and in each beat up to one note for each key.</summary>
public class PianoSong
{
    public const int Lanes = 4;

    public enum Pitch
    {
        NONE = 0, C = 1, C_SHARP = 2, D = 3, D_SHARP = 4, E = 5, F = 6, F_SHARP = 7, G = 8, G_SHARP = 9, A = 10, A_SHARP = 11, B = 12,
    }

    /// <param name="index">The key, from 0 at the left.</param>
    public readonly record struct Note(Pitch pitch, int length, int index);

    public class Beat(int number)
    {
        /// <summary>The place in the bar, from 1.</summary>
        public readonly int number = number;

        /// <summary>A note for each key. Most of them are empty.</summary>
        public readonly Note[] notes = [.. Enumerable.Range(0, Lanes).Select(static lane => new Note(Pitch.NONE, 0, lane))];
    }

    public class Bar(int numBeats)
    {
        public readonly Beat[] beats = [.. Enumerable.Range(1, numBeats).Select(static number => new Beat(number))];
    }

    public PianoSong(int beatUnit, int beatsPerBar, int numBars, int bpm)
    {
        (beat_unit, beats_per_bar, this.bpm) = (beatUnit, beatsPerBar, bpm);
        bars = [.. Enumerable.Range(0, numBars).Select(_ => new Bar(beatsPerBar))];
    }

    public int bpm { get; }
    public int beat_unit { get; }
    public int beats_per_bar { get; }
    public Bar[] bars { get; }

    /// <param name="bar">From 1, like the beat.</param>
    public void Add(int bar, int beat, Pitch pitch, int length, int noteIndex) =>
        bars[bar - 1].beats[beat - 1].notes[noteIndex] = new Note(pitch, length, noteIndex);
}
