namespace Tovari;

/// <summary>An event that is held for a time.</summary>
public partial interface IEventMaster
{
    int Id { get; }

    string Title { get; }

    DateTime ReleaseDate { get; }

    /// <summary>Counted from 0.</summary>
    int ReleaseCastleLevel { get; }

    /// <summary>The folder below "UI/Textures/" with a folder of pictures for each event.</summary>
    string UITexturesFolderName { get; }

    /// <summary>Opens the event's main screen.</summary>
    void CreateMainUI();
}

/// <summary>Something that can't be played any more from a date on.</summary>
public interface IEndDate
{
    DateTime EndDate { get; }
}

public static partial class EventMasterExtention
{
    public static bool IsEnd(this IEndDate it) => it.EndDate <= TimeService.GetCurrentServerTime();
}
