namespace Pellorin;

static class TestFolder
{
    /// <summary>
    /// Deletes the folder with the game's files of a test. Waits for the log to finish writing, and retries because other threads may still
    /// be saving settings there.
    /// </summary>
    public static void Delete(string folder)
    {
        LogFileWriter.semaphoreQueue.Wait();
        try
        {
            for (var tries = 1; ; tries++)
                try
                {
                    Directory.Delete(folder, recursive: true);
                    return;
                }
                catch (IOException) when (tries < 50)
                {
                    Thread.Sleep(20);
                }
        }
        finally
        {
            LogFileWriter.semaphoreQueue.Release(); // Otherwise the next test would wait for the log forever.
        }
    }
}
