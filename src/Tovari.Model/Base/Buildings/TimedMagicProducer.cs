namespace Tovari;

/// <summary>The queue of a laboratory, which produces one spell after the other. Progress is calculated on demand, in whole seconds.</summary>
public class TimedMagicProducer(MagicLaboratory magicLaboratory)
{
    private static readonly TimeSpan FOREVER = TimeSpan.FromDays(20000);

    private readonly Timer timer = new(FixedPoint.Create(1));
    private readonly List<ProduceMagic> produceMagics = [];

    /// <summary>Raised when spells have been completed.</summary>
    public event Action? OnRefreshObservers;

    public IReadOnlyList<ProduceMagic> ProduceMagics => produceMagics;

    /// <summary>Time up to which the progress is calculated.</summary>
    public DateTime CalculatedUntil => timer.GetLastAddedDate();

    /// <summary>Remaining production time of the whole queue when the player last added or removed a spell.</summary>
    public TimeSpan LastCompleteTime { get; private set; }

    public long UserId => magicLaboratory.UserId;

    public ProduceMagic? Current => produceMagics.FirstOrDefault();

    public bool IsWorking => produceMagics.Count > 0;

    public int TotalProduceNum => produceMagics.Sum(static magic => magic.Num);

    /// <summary>Time until the next spell is completed.</summary>
    public TimeSpan CurrentTime
    {
        get
        {
            Synchronize();
            return Current?.RemainingTime ?? TimeSpan.Zero;
        }
    }

    /// <summary>Remaining production time of the whole queue.</summary>
    public TimeSpan TotalTime
    {
        get
        {
            Synchronize();
            return new TimeSpan(produceMagics.Sum(static magic => magic.TotalTime.Ticks));
        }
    }

    public int FinishAllSpellGems => ConversionUtils.TimeToGems((int)(TotalTime.Ticks / TimeSpan.TicksPerSecond));

    public ProduceMagic? GetBy(SpellLogicType type) => produceMagics.Find(magic => magic.LogicType == type);

    /// <summary>Assigns the new building, for example after an upgrade.</summary>
    public void UpdateMagicLaboratory(MagicLaboratory labo) => magicLaboratory = labo;

    /// <summary>Replaces the queue by that of a saved game.</summary>
    public void Restore(IEnumerable<ProduceMagic> magics, DateTime time)
    {
        produceMagics.Clear();
        produceMagics.AddRange(magics);
        timer.SetLastAddedDate(time);
    }

    /// <inheritdoc cref="Player.ResetFutureStartTimes"/>
    public void ResetFutureStartTimes(DateTime now) => timer.ResetFutureStartTimes(now);

    public void Synchronize()
    {
        if (IsWorking)
            ProcessProgress(TimeSpan.FromSeconds(timer.ExtractCharge()));
    }

    /// <summary>Adds a spell to the others of its kind, or at the end of the queue if there are none.</summary>
    public void AddProduceMagic(SpellLogicType type)
    {
        if (!IsWorking)
            timer.Clear();
        if (GetBy(type) is { } magic)
            magic.Num++;
        else
        {
            produceMagics.Add(new ProduceMagic(type));
            magicLaboratory.ExecuteChangeSpellObservers();
        }
        LastCompleteTime = TotalTime;
    }

    /// <summary>Returns false if no such spell is in the queue.</summary>
    public bool CancelProduce(SpellLogicType type)
    {
        if (GetBy(type) is not { } magic)
            return false;
        magic.Num--;
        RemoveIfDone(magic);
        LastCompleteTime = TotalTime;
        return true;
    }

    public void FinishAllSpellsByGems()
    {
        timer.ExtractCharge();
        ProcessProgress(FOREVER);
    }

    private void ProcessProgress(TimeSpan span)
    {
        var isAnyReady = false;
        while (span > TimeSpan.Zero && Current is { } magic)
        {
            var previousCount = magic.Num;
            span = magic.CheckTime(span);
            if (magic.Num == previousCount)
                break;
            isAnyReady = true;
            magicLaboratory.OnCompleteProduce(magic.LogicType);
            RemoveIfDone(magic);
        }
        if (!isAnyReady)
            return;
        OnRefreshObservers?.Invoke();
        magicLaboratory.ExecuteChangeSpellObservers();
    }

    private void RemoveIfDone(ProduceMagic magic)
    {
        if (magic.IsRunning)
            return;
        produceMagics.Remove(magic);
        magicLaboratory.ExecuteChangeSpellObservers();
    }
}
