namespace Server;

// Unpacks messages that contain several commands.
[MessageRouteHandler]
public partial class MessageRouter
{
    public class MultiMessage : ServerMessage
    {
        public readonly List<INetMessageReader> Messages = [];

        public MultiMessage(INetMessageReader data) : base(data)
        {
            for (int left = data.ReadInt(); left > 0; left--)
            {
                // The length counts the command and its fields. The room is not sent, but every reader expects one.
                int length = data.ReadInt();
                if (length < 1 || length > data.Data.Length - data.cursor)
                    throw new FormatException($"A packed command announces {length} parts where {data.Data.Length - data.cursor} are left.");
                string[] parts = new string[length + 1];
                parts[0] = data.ReadString();
                parts[1] = "-1";
                data.ReadStringArray(parts, XtReader.FirstField);
                Messages.Add(new XtReader(parts, XtReader.FirstField));
            }
        }
    }

    [MessageRoute(XtCmd.MultiMessage)]
    private static void HandleMultiMessage(MultiMessage message)
    {
        foreach (var part in message.Messages)
            OnServerMessage(part);
    }
}
