import runtime from '@techstark/opencv-js'

/** Sees edges and shapes. It has a `then` of its own: a promise that is to give it would never be kept. */
export const cv = runtime

export const visionReady = new Promise<void>((resolve, reject) => {
  if ('Mat' in cv) return resolve()
  Object.assign(cv, {
    onRuntimeInitialized: resolve,
    onAbort: (reason: unknown) => reject(new Error(String(reason))),
  })
})
visionReady.catch(() => {}) // whoever asks for something hears it

interface Released {
  delete: () => void
}

/** Gives back the memory of all that `work` keeps, the newest first, also when it fails. */
export function withMemory<Result>(work: (keep: <Kept extends Released>(kept: Kept) => Kept) => Result) {
  const kept: Released[] = []
  try {
    return work(one => {
      kept.push(one)
      return one
    })
  } finally {
    for (const one of kept.reverse()) one.delete()
  }
}
