// The game keeps static state, so a process can run only one test at a time.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
