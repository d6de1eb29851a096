namespace Pellorin.Quests;

static class Unawaited
{
    /// <summary>Begins work that nobody awaits. Answers of the program end with its session, so then it may fail unseen.</summary>
    public static void Begin(this Component owner, Func<Task> work) => Run(owner, work).LogFailure(owner);

    static async Task Run(Component owner, Func<Task> work)
    {
        try
        {
            await work();
        }
        catch (Exception) when (owner.IsDestroyed)
        {
        }
    }
}
