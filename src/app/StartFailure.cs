/*
 * Tells the player in their own language that the stored game can't be used, or that the game
 * still waits for its server. The texts stand in the code, in three tables with the same five
 * languages, and one shared property picks the language. Show and AskToBeginAnew log the problem
 * and then put up an error box, while ExplainWait runs the game loop itself until the server's
 * task ends or the player quits. A new language needs an entry in all three tables, since each
 * falls back to English on its own.
 */
using System.Globalization;
using Tamsel.Engine;
using Tamsel.Server;

namespace Tamsel.App;

/// <summary>Tells players why the game can't start. The game's own texts are not loaded yet at that time.</summary>
internal static class StartFailure
{
    /// <summary>
    /// The texts end with a colon because Show puts the folder on the next line. The entry "en"
    /// must stay: it is read as the fallback on every call, even when the player's language is
    /// found, and its absence would throw.
    /// </summary>
    private static readonly Dictionary<string, (string Unwritable, string Newer, string InUse)> _texts = new()
    {
        ["en"] = ("Tamsel can't store your game.\nMake sure that the disk has room, and that you may read and write in this folder:",
            "A newer version of Tamsel has stored your game. Start that version, and everything is there. The folder is:",
            "Another copy of Tamsel is open. Close it, and start Tamsel again. Both would use the same stored game:"),
        ["fr"] = ("Tamsel ne peut pas enregistrer ta partie.\nVérifie que le disque a de la place, et que tu peux lire et écrire dans ce dossier :",
            "Une version plus récente de Tamsel a enregistré ta partie. Lance cette version, et tout sera là. Le dossier est :",
            "Une autre copie de Tamsel est ouverte. Ferme-la, puis relance Tamsel. Les deux utiliseraient la même partie :"),
        ["de"] = ("Tamsel kann dein Spiel nicht speichern.\nSieh nach, ob die Platte Platz hat und du in diesem Ordner lesen und schreiben kannst:",
            "Eine neuere Version von Tamsel hat dein Spiel gespeichert. Starte diese Version, dann ist alles da. Der Ordner ist:",
            "Eine andere Kopie von Tamsel ist offen. Schließe sie und starte Tamsel neu. Beide würden dasselbe Spiel benutzen:"),
        ["es"] = ("Tamsel no puede guardar tu partida.\nComprueba que queda espacio en el disco y que puedes leer y escribir en esta carpeta:",
            "Una versión más reciente de Tamsel guardó tu partida. Abre esa versión y todo estará ahí. La carpeta es:",
            "Hay otra copia de Tamsel abierta. Ciérrala y vuelve a abrir Tamsel. Las dos usarían la misma partida:"),
        ["pt"] = ("O Tamsel não consegue guardar o teu jogo.\nVerifica se há espaço no disco e se podes ler e escrever nesta pasta:",
            "Uma versão mais recente do Tamsel guardou o teu jogo. Abre essa versão e está lá tudo. A pasta é:",
            "Há outra cópia do Tamsel aberta. Fecha-a e abre o Tamsel de novo. As duas usariam o mesmo jogo:"),
    };

    /// <summary>
    /// Yes and No are the labels of the two buttons. The folder follows the question on a new line,
    /// so the last sentence has to lead to it.
    /// </summary>
    private static readonly Dictionary<string, (string Question, string Yes, string No)> _questions = new()
    {
        ["en"] = ("Your stored game is damaged, and there is no good copy of it. Do you want to begin anew? "
            + "The damaged files are kept in this folder:",
            "Begin anew", "Quit"),
        ["fr"] = ("Ta partie enregistrée est abîmée, et il n’en reste aucune bonne copie. Veux-tu recommencer ? "
            + "Les fichiers abîmés restent dans ce dossier :",
            "Recommencer", "Quitter"),
        ["de"] = ("Dein gespeichertes Spiel ist beschädigt, und es gibt keine gute Kopie davon. Möchtest du neu beginnen? "
            + "Die beschädigten Dateien bleiben in diesem Ordner:", "Neu beginnen", "Beenden"),
        ["es"] = ("Tu partida guardada está dañada, y no queda ninguna copia buena. ¿Quieres empezar de nuevo? "
            + "Los archivos dañados se quedan en esta carpeta:",
            "Empezar de nuevo", "Salir"),
        ["pt"] = ("O teu jogo guardado está danificado, e não há uma cópia boa dele. Queres começar de novo? "
            + "Os ficheiros danificados ficam nesta pasta:",
            "Começar de novo", "Sair"),
    };

    private static readonly Dictionary<string, string> _waits = new()
    {
        ["en"] = "Waiting for the Tamsel that is open already …",
        ["fr"] = "En attente du Tamsel déjà ouvert…",
        ["de"] = "Warte auf das Tamsel, das schon offen ist …",
        ["es"] = "Esperando al Tamsel que ya está abierto…",
        ["pt"] = "À espera do Tamsel que já está aberto…",
    };

    /// <summary>
    /// Only the language counts, not the region: "pt-BR" gives "pt". A language without an entry,
    /// such as "nl", leads to the English texts.
    /// </summary>
    private static string Language => CultureInfo.CurrentUICulture.TwoLetterISOLanguageName;

    /// <summary>Asks the player whether to begin anew, because the stored game can't be read.</summary>
    internal static bool AskToBeginAnew(DamagedDataException problem)
    {
        Log.Error(problem.Message);
        var (question, yes, no) = _questions.GetValueOrDefault(Language, _questions["en"]);
        return ErrorBox.Ask("Tamsel", $"{question}\n{problem.Folder}", yes, no);
    }

    /// <summary>Says that the game waits for another one, as long as the server isn't there. The other program may stand still.</summary>
    internal static void ExplainWait(Task starting)
    {
        Log.Info("The server of the game that runs already doesn't answer yet.");
        var note = Assets.Load<SceneObject>("ui/start/StartNote")!.Copy();
        note.GetInChildren<KxTextLabel>()!.Text = _waits.GetValueOrDefault(Language, _waits["en"]);
        // Frames have to run here, or the note would not be drawn while the game waits. A task
        // that failed or was cancelled counts as completed too, so the end of this loop doesn't
        // prove that the server is there.
        while (!starting.IsCompleted && !GameLoop.QuitRequested)
            GameLoop.Frame(FramePace.Next());
        note.Destroy();
    }

    /// <param name="problem">Its message goes into the log, and below the text for the player.</param>
    /// <param name="folder">The folder with the stored game.</param>
    internal static void Show(Exception problem, string folder)
    {
        Log.Error(problem.Message);
        var texts = _texts.GetValueOrDefault(Language, _texts["en"]);
        // Another open copy is tested first, and its text comes without the technical message. Of
        // the rest, InvalidDataException stands for a newer version, and everything else for a
        // folder that can't be used: an IOException gives the Unwritable text, the folder, an
        // empty line and the message.
        ErrorBox.Show("Tamsel", problem is OtherCopyException ? $"{texts.InUse}\n{folder}"
            : $"{(problem is InvalidDataException ? texts.Newer : texts.Unwritable)}\n{folder}\n\n{problem.Message}");
    }
}
