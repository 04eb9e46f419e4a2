namespace Tovari;

/// <summary>The newest entries of this run. A text with a priority is recorded once, notes every time. Any thread may log.</summary>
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

    /// <summary>Oldest first. What had a priority isn't recorded again in this run.</summary>
    public ClientLog[] GetAndClearLog()
    {
        lock (logs)
        {
            var taken = logs.ToArray();
            logs.Clear();
            return taken;
        }
    }

    /// <summary>Keeps the entries for the next run.</summary>
    public void Save()
    {
        lock (logs)
        {
            if (logs.Count > 0)
                FileUtils.SaveLatestFile(Filenames, SerializeUtils.GetByteArray(logs.ToArray()));
        }
    }

    /// <summary>Puts what the last run kept before the entries of this one. The file is read once.</summary>
    public void Load()
    {
        lock (logs)
        {
            if (FileUtils.LoadLatestFile(Filenames) is not { } data)
                return;
            FileUtils.DeleteFiles(Filenames);
            if (!SerializeUtils.DeserializeObject<ClientLog[]>(new MemoryStream(data), out var kept))
                return;
            foreach (var log in kept!.Reverse())
                logs.AddFirst(log);
        }
    }
}
