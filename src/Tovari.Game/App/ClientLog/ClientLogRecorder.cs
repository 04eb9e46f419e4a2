namespace Tovari;

/// <summary>Stores the newest entries of the client log. An entry with a priority is normally recorded only once. Thread-safe.</summary>
public class ClientLogRecorder
{
    internal static readonly string[] Filenames = ["cl.dat"];

    private const int MaxEntries = 1000;

    private readonly LinkedList<ClientLog> logs = new();
    private readonly HashSet<string> alreadyPriorityLogs = [];

    public void AddLog(string priority, string log, string stackTrace)
    {
        lock (logs)
        {
            if (priority.Length > 0)
                log = log.Replace(priority + ": ", "");
            var message = stackTrace.Length > 0 ? log + Environment.NewLine + stackTrace : log;
            if (priority.Length > 0 && !alreadyPriorityLogs.Add(message))
                return;
            logs.AddLast(new ClientLog { DateTime = DateTime.UtcNow, Message = message, Priority = priority });
            while (logs.Count > MaxEntries)
            {
                alreadyPriorityLogs.Remove(logs.First!.Value.Message);
                logs.RemoveFirst();
            }
        }
    }

    /// <summary>Returns the entries, the oldest first, and removes them. Removed entries with a priority aren't recorded again in this run.</summary>
    public ClientLog[] GetAndClearLog()
    {
        lock (logs)
        {
            var entries = logs.ToArray();
            logs.Clear();
            return entries;
        }
    }

    /// <summary>Saves the entries for the next run.</summary>
    public void Save()
    {
        lock (logs)
        {
            if (logs.Count > 0)
                FileUtils.SaveLatestFile(Filenames, SerializeUtils.GetByteArray(logs.ToArray()));
        }
    }

    /// <summary>Loads the saved entries of the last run, inserts them before the current ones, and deletes their file.</summary>
    public void Load()
    {
        lock (logs)
        {
            if (FileUtils.LoadLatestFile(Filenames) is not { } data)
                return;
            FileUtils.DeleteFiles(Filenames);
            if (!SerializeUtils.DeserializeObject<ClientLog[]>(new MemoryStream(data), out var savedLogs))
                return;
            foreach (var log in savedLogs!.Reverse())
                logs.AddFirst(log);
        }
    }
}
