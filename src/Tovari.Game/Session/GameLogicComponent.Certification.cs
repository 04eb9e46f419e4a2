using Tovari.Engine;

namespace Tovari;

/// <summary>Who this machine is to a server. Each kind of server knows it by another name.</summary>
public partial class GameLogicComponent
{
    public static readonly string[] oldUserCertificationFilenames = ["c.dat"];

    /// <summary>Whether a server hears what is sent now. Without the network none does.</summary>
    public bool IsConnected => UseNetwork() && calls.IsConnected && TryInheritingAccountCallback == null;

    /// <summary>The player's own, from the login or from what he told.</summary>
    public DateTime? BirthDate { get; set; }

    public static bool IsAgreeTermsOfService() => FileUtils.LoadLatestFile(termsOfServiceConditionFilenames) != null;

    public static void AgreeTermsOfService()
        => FileUtils.SaveLatestFile(termsOfServiceConditionFilenames, SerializeUtils.GetByteArray(DateTime.UtcNow));

    /// <summary>Servers that no build knows have a file each.</summary>
    public static string[] GetUserCertificationFilenames()
        => [GameEnvironment.OwnServer is { } own ? $"c{own.Type}-{GetFilename(own)}.dat" : $"c{GameEnvironment.GetVokSettings().ServerType}.dat"];

    /// <summary>Null on a machine that the server doesn't know.</summary>
    public static UserCertification? LoadUserCertification()
        => World.Current.State<Lasting>().IsCertificationRefused ? null : LoadStoredCertification();

    /// <summary>Also one that the server has refused: it tells the makers who asks for help.</summary>
    internal static UserCertification? LoadStoredCertification()
        => (FileUtils.LoadLatestFile(GetUserCertificationFilenames()) ?? LoadOldCertification()) is { } data
            ? SerializeUtils.GetObject<UserCertification>(data)
            : null;

    public static void SaveUserCertificationFile(UserCertification userCertification)
    {
        if (LoadStoredCertification() is { } former && former.UserId != userCertification.UserId)
            ForgetFormerPlayer();
        FileUtils.SaveLatestFile(GetUserCertificationFilenames(), SerializeUtils.GetByteArray(userCertification));
        World.Current.State<Lasting>().IsCertificationRefused = false;
    }

    /// <summary>
    /// The server doesn't know the user: from now on the player can take an account over or begin anew. The file stays until one of both
    /// has worked, since a server may find its memory again.
    /// </summary>
    internal static void RefuseUserCertification() => World.Current.State<Lasting>().IsCertificationRefused = true;

    /// <summary>What still waits here to be told is about his town, and what he knows already the next one may not.</summary>
    private static void ForgetFormerPlayer()
    {
        UnfinishedBattle.Forget();
        UntoldStory.Forget();
        LocalNotificationUtilities.UnregisterAll();
        FileUtils.DeleteFiles(popupStatusFilenames);
        FileUtils.DeleteFiles(battleLessonFilenames);
    }

    /// <summary>It is from a time when there was only one kind of server, or one file for all that no build knows.</summary>
    private static byte[]? LoadOldCertification()
        => GameEnvironment.OwnServer is { } own ? FileUtils.LoadLatestFile([$"c{own.Type}.dat"])
            : GameEnvironment.GetVokSettings().ServerType == ConnectServerType.RELEASE ? FileUtils.LoadLatestFile(oldUserCertificationFilenames) : null;

    private static string GetFilename(ServerEndpoint server) => $"{server.Host.Replace(':', '_')}-{server.Port}";
}
