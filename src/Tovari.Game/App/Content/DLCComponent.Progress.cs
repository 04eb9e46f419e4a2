namespace Tovari;

public partial class DLCComponent
{
    private readonly ProgressSet downloadSet = new();

    /// <summary>The estimated progress of opening the packs.</summary>
    private readonly ProgressSetEstimate packLoadSet = new(245);

    /// <summary>The estimated progress of the operations in <see cref="operationDict"/>.</summary>
    private readonly ProgressSetEstimate resLoadSet = new(140);

    public float DownloadProgress => downloadSet.Progress;

    public int DataDownloaded => downloadSet.AmountProcessed;

    public int TotalDataToDownload => downloadSet.TotalAmount;

    /// <summary>The total size of the opened packs, in bytes. Estimated for packs that are being opened.</summary>
    public int DataLoaded => packLoadSet.AmountProcessed;

    public int TotalDataToLoad => packLoadSet.TotalAmount;

    public bool IsDoneDownloading => downloadSet.AmountProcessed >= downloadSet.TotalAmount;

    /// <summary>From 0 to 1. Stays at 0 until all packs are downloaded and loading has started.</summary>
    public float ResourceLoadingProgress => startedAsyncLoad ? resLoadSet.Progress : 0;

    /// <summary>Counts the total size of all items and how much of it has been processed.</summary>
    public class ProgressSet
    {
        protected int totalAmount;
        protected int totalProcessed;

        public virtual int AmountProcessed => totalProcessed;

        public int TotalAmount => totalAmount;

        /// <summary>From 0 to 1; 1 if there is nothing to do.</summary>
        public float Progress => totalAmount == 0 ? 1 : (float)AmountProcessed / totalAmount;

        public int RemainingAmount => totalAmount - AmountProcessed;

        public void AddToProcess(int size) => totalAmount += size;

        public void MarkProcessed(int size) => totalProcessed += size;

        public void UndoProgress(int size) => totalProcessed -= size;
    }

    /// <summary>
    /// Estimates the progress of items that don't report it. The progress of an item grows with the square root of the time since its start, so it is
    /// fast at first and then slows down.
    /// </summary>
    /// <param name="squareRootOfDuration">The square root of the expected duration of an item in milliseconds.</param>
    public class ProgressSetEstimate(int squareRootOfDuration) : ProgressSet
    {
        private readonly Dictionary<string, ProgressEstimateData> currentItems = [];

        public override int AmountProcessed => totalProcessed + currentItems.Values.Sum(EstimateLoadedSize);

        /// <param name="overwrite">Whether to restart the estimate if the item has already started.</param>
        public void AddLoadStart(string key, ProgressEstimateData data, bool overwrite)
        {
            if (overwrite || !currentItems.ContainsKey(key))
                currentItems[key] = data;
        }

        public void MarkProcessed(string key)
        {
            if (currentItems.Remove(key, out var item))
                totalProcessed += item.size;
        }

        /// <summary>Removes an item. Its progress so far no longer counts.</summary>
        public void CancelLoad(string key) => currentItems.Remove(key);

        private int EstimateLoadedSize(ProgressEstimateData item)
        {
            var elapsed = (int)(TimeService.UtcNow - item.startTime).TotalMilliseconds;
            return Math.Clamp(MathUtils.Sqrt(elapsed) * (item.size / squareRootOfDuration), 0, item.size);
        }
    }

    public readonly record struct ProgressEstimateData(DateTime startTime, int size);
}
