/**
 * Brings sound from one number of samples a second to another, and answers it in blocks of one size. Each new sample is the mean of
 * the time that it stands for.
 */
export function createReducer(from: number, to: number, size: number) {
  const step = from / to
  let block = new Float32Array(size)
  let filled = 0
  let [sum, weight] = [0, 0]

  return function reduce(sound: Float32Array) {
    const blocks: Float32Array[] = []
    for (const sample of sound) {
      let rest = 1
      while (weight + rest >= step) {
        const part = step - weight
        block[filled++] = (sum + sample * part) / step
        rest -= part
        sum = weight = 0
        if (filled < size) continue
        blocks.push(block)
        block = new Float32Array(size)
        filled = 0
      }
      sum += sample * rest
      weight += rest
    }
    return blocks
  }
}
