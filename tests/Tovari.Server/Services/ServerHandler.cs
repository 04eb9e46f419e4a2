namespace Tovari.Server;

/// <summary>Login, new accounts and the time.</summary>
public class ServerDesk : Desk, ServerService
{
    public LoginResult Login(UserCertification userCertification, int masterVersion, string masterCrc, LoginDeviceInfo deviceInfo)
    {
        if (masterVersion != Masters.VERSION)
            return new LoginResult { Error = LoginResult.ErrorType.MismatchedMaster, MasterVersion = Masters.VERSION };
        if (masterCrc != Masters.CRC)
            return new LoginResult { Error = LoginResult.ErrorType.MismatchedMasterCRC };
        if (Server.Accounts.Identify(userCertification) is not { } account)
            return new LoginResult { Error = LoginResult.ErrorType.LoginFailed };
        Session.Credential = userCertification.Hash;
        var matches = new Matches(Server);
        // Whoever waits for an attack to end asks again in the moment when it must have, and only once.
        matches.EndOverdue();
        // He has left it. His record must be complete before he sees it.
        if (matches.FindAttackBy(account.Id) is { } own)
            matches.GiveUp(own);
        new StageReports(Server).EndLeftBattle(account);
        if (matches.FindAttackOn(account.Id) is { } attack)
        {
            Session.Wait(account);
            return new LoginResult { Error = LoginResult.ErrorType.Attacked, AttackedEndTime = attack.End };
        }
        // He hears at home what has happened to his town.
        new Leagues(Server).LetOthersAttack();
        if (account.Session == null)
            new Raids(Server).Visit(account);
        Session.Enter(account);
        account.Player.Field.CreateObstacles(silent: account.Player.TutorialData.IsNotOver);
        BeginAsClient(account);
        Server.Accounts.Save(account);
        var installed = account.InstallTime;
        return new LoginResult
        {
            Executor = (PlayerServiceExecutor)Session.Open(typeof(PlayerService), new PlayerServiceExecutor(-1)),
            InstallTime = installed,
            InstallDate = installed.Date,
            BirthDate = Server.State<BirthDates>().Dates.TryGetValue(account.Id, out var birthDate) ? birthDate : null,
            IsIgnoreUserPushNotification = Server.State<SilentUsers>().Ids.Contains(account.Id),
            ShieldEndDate = Server.State<BattleBook>().GetShieldEnd(account.Id),
        };
    }

    public UserCertification CreateUser(string name)
        => Player.IsValidUserName(name, out var reason) ? Server.Accounts.Create(name) : throw new VokServiceException(reason);

    public DateTime GetServerDateTime() => TimeService.UtcNow;

    public void SendClientLog(ClientLog[] logs)
    {
    }

    public void SendMoveSceneKPI(MoveSceneKPI[] logs)
    {
    }

    public void SendSimpleKPI(string kpiLabel, string logLabel)
    {
    }

    /// <summary>Nobody reads statistics here: an empty list of operations and one of no steps keep clients silent.</summary>
    public MoveSceneKPISetting GetClientKPISetting() => new() { Triggers = [], Operations = [] };

    public void RegisterDeviceToken(UserPlatformType platformType, string? deviceToken)
    {
    }

    public TryInheritingAccountCommand.Result TryInheritingAccount(string mailAddress, string password)
        => Server.State<MailBook>().Find(mailAddress) is { } known && known.HasPassword(password)
            ? new() { IsSuccess = true, UserCertification = Server.Accounts.Renew(Server.Accounts.Find(known.UserId)!) }
            : new();

    /// <summary>Nobody reads the letter that follows.</summary>
    public TryRepaymentCommand.Result TryRepayment(UserCertification userCertification)
        => Server.Accounts.Identify(userCertification) is { } account
            ? new() { IsSuccess = true, Message = "払い戻しの申請を受け付けます。\n続けて、メールを送ってください。", RepaymentCode = $"R{account.Id}" }
            : new() { Message = "アカウントが存在しません。" };

    /// <summary>The record on the wire tells neither which ids were given out nor of spells, so the client begins without them.</summary>
    private void BeginAsClient(Account account)
    {
        account.Player.Field.ContinueIds(null);
        foreach (var laboratory in account.Player.Field.MapElements.OfType<MagicLaboratory>())
        {
            var queue = laboratory.TimedMagicProducer;
            var paid = laboratory.SpellList.Sum(spell => (spell.Num + (queue.GetBy(spell.SpellLogicType)?.Num ?? 0)) * spell.SpellType.CreateCost);
            laboratory.Resume([], [], TimeService.UtcNow);
            laboratory.InitializeSpells();
            if (paid > 0)
            {
                new Letters(Server).Send(account, "魔法工房", "サーバーとの接続が切れると、魔法は残りません。\n作るのに使った小麦をお返しします。",
                    ItemSet.CreateByNotGemsResource(MagicLaboratory.resourceType, paid));
            }
        }
    }
}
