let loads = 0

/** Loads code that somebody will need soon. Where it doesn't come nobody is waiting for it yet. */
export async function loadAhead(load: () => Promise<unknown> | undefined) {
  loads++
  try {
    await load()
  } catch {
    // Whoever needs it hears of it.
  } finally {
    loads--
  }
}

export const isLoadingAhead = () => loads > 0
