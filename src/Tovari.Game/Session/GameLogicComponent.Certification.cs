using Tovari.Engine;

namespace Tovari;

/// <summary>The credentials with which this machine logs in. Each server has its own.</summary>
public partial class GameLogicComponent
{
    public static readonly string[] oldUserCertificationFilenames = ["c.dat"];

    /// <summary>Whether the session is connected to a server. False in sessions for an account transfer or a refund.</summary>
    public bool IsConnected => UseNetwork() && serviceCalls.IsConnected && TryInheritingAccountCallback == null;

    /// <summary>The player's date of birth, from the login or his own input.</summary>
    public DateTime? BirthDate { get; set; }

    public static bool IsAgreeTermsOfService() => FileUtils.LoadLatestFile(termsOfServiceConditionFilenames) != null;

    public static void AgreeTermsOfService()
        => FileUtils.SaveLatestFile(termsOfServiceConditionFilenames, SerializeUtils.GetByteArray(DateTime.UtcNow));

    /// <summary>Returns the name of the file with the credentials. Each server type and each custom server has its own file.</summary>
    public static string[] GetUserCertificationFilenames()
        => [GameEnvironment.CustomServer is { } own ? $"c{own.Type}-{GetFilename(own)}.dat" : $"c{GameEnvironment.GetVokSettings().ServerType}.dat"];

    /// <summary>Returns null if this machine has no credentials, or if the server has rejected them.</summary>
    public static UserCertification? LoadUserCertification()
        => World.Current.State<WorldState>().IsCertificationRejected ? null : LoadStoredCertification();

    /// <summary>Also returns credentials that the server has rejected, so that the support team can identify the player.</summary>
    internal static UserCertification? LoadStoredCertification()
        => (FileUtils.LoadLatestFile(GetUserCertificationFilenames()) ?? LoadOldCertification()) is { } data
            ? SerializeUtils.GetObject<UserCertification>(data)
            : null;

    public static void SaveUserCertificationFile(UserCertification userCertification)
    {
        if (LoadStoredCertification() is { } previous && previous.UserId != userCertification.UserId)
            DeletePreviousPlayerData();
        FileUtils.SaveLatestFile(GetUserCertificationFilenames(), SerializeUtils.GetByteArray(userCertification));
        World.Current.State<WorldState>().IsCertificationRejected = false;
    }

    /// <summary>
    /// Ignores the credentials, because the server has rejected them. The player can then transfer an account or start a new one. Until he has done
    /// so, the file is kept, and the next start of the program tries the credentials again.
    /// </summary>
    internal static void RejectUserCertification() => World.Current.State<WorldState>().IsCertificationRejected = true;

    private static void DeletePreviousPlayerData()
    {
        UnfinishedBattle.Delete();
        PendingStoryScene.Delete();
        LocalNotificationUtilities.UnregisterAll();
        FileUtils.DeleteFiles(popupStatusFilenames);
        FileUtils.DeleteFiles(battleLessonFilenames);
    }

    /// <summary>Loads credentials that an older version has stored under another file name.</summary>
    private static byte[]? LoadOldCertification()
        => GameEnvironment.CustomServer is { } own ? FileUtils.LoadLatestFile([$"c{own.Type}.dat"])
            : GameEnvironment.GetVokSettings().ServerType == ConnectServerType.RELEASE ? FileUtils.LoadLatestFile(oldUserCertificationFilenames) : null;

    private static string GetFilename(ServerEndpoint server) => $"{server.Host.Replace(':', '_')}-{server.Port}";
}
