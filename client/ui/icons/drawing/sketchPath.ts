const parameters: Record<string, number> = { M: 2, L: 2, H: 1, V: 1, C: 6, S: 4, Q: 4, T: 2, A: 7 }

/** Three decimals in the shortest form, and never "-0". */
export const round = (value: number) => Math.round(value * 1000) / 1000 + 0

/** Bends straight lines a little, as a hand would. Answers a path for each part that begins with a move. */
export function sketchPath(d: string, wobble = 0.045) {
  const tokens = d.match(/[a-z]|[+-]?(?:\d+\.?\d*|\.\d+)(?:e[+-]?\d+)?/gi) ?? []
  const isCommand = (token: string | undefined) => token !== undefined && /^[a-z]$/i.test(token)
  const finished: string[] = []
  let path = ''
  let [x, y, startX, startY] = [0, 0, 0, 0]
  let command = ''

  const lineTo = (toX: number, toY: number) => {
    const [dx, dy] = [toX - x, toY - y]
    const length = Math.hypot(dx, dy)
    const bend = Math.min(0.7, length * wobble) / length
    path +=
      length < 0.15
        ? `L${round(toX)} ${round(toY)}`
        : `Q${round((x + toX) / 2 - dy * bend)} ${round((y + toY) / 2 + dx * bend)} ${round(toX)} ${round(toY)}`
    ;[x, y] = [toX, toY]
  }

  for (let at = 0; at < tokens.length;) {
    if (isCommand(tokens[at])) command = tokens[at++]!
    const kind = command.toUpperCase()
    if (kind === 'Z') {
      lineTo(startX, startY)
      path += 'Z'
      command = ''
      continue
    }
    const count = parameters[kind]
    if (!count || at + count > tokens.length) throw new Error(`Invalid Ririda path: ${d}`)
    const values = tokens.slice(at, at + count).map(Number)
    if (values.some(Number.isNaN)) throw new Error(`Invalid Ririda coordinates: ${d}`)
    at += count

    const [fromX, fromY] = command === kind ? [0, 0] : [x, y]
    const toX = fromX + values[count - 2]!
    const toY = fromY + values[count - 1]!
    if (kind === 'M') {
      if (path) finished.push(path)
      path = `M${round(toX)} ${round(toY)}`
      ;[x, y, startX, startY] = [toX, toY, toX, toY]
      command = command === 'm' ? 'l' : 'L'
    } else if (kind === 'L') lineTo(toX, toY)
    else if (kind === 'H') lineTo(fromX + values[0]!, y)
    else if (kind === 'V') lineTo(x, fromY + values[0]!)
    else {
      path +=
        kind === 'A'
          ? `A${values.slice(0, 5).join(' ')} ${round(toX)} ${round(toY)}`
          : kind + values.map((value, index) => round(value + (index % 2 ? fromY : fromX))).join(' ')
      ;[x, y] = [toX, toY]
    }
  }
  if (path) finished.push(path)
  return finished
}

/** A box whose sides bulge a little. */
export function sketchRectPath(x: number, y: number, width: number, height: number, rx = 0) {
  const corner = Math.min(Math.max(1.4, rx), width / 2, height / 2)
  const bulge = Math.min(0.38, width * 0.025, height * 0.025)
  const [right, bottom] = [x + width, y + height]
  return [
    `M${x + corner} ${y}`,
    `C${x + width * 0.4} ${y - bulge} ${x + width * 0.65} ${y - bulge} ${right - corner} ${y}`,
    `Q${right} ${y} ${right} ${y + corner}`,
    `C${right + bulge} ${y + height * 0.4} ${right + bulge} ${y + height * 0.65} ${right} ${bottom - corner}`,
    `Q${right} ${bottom} ${right - corner} ${bottom}`,
    `C${x + width * 0.6} ${bottom + bulge} ${x + width * 0.35} ${bottom + bulge} ${x + corner} ${bottom}`,
    `Q${x} ${bottom} ${x} ${bottom - corner}`,
    `C${x - bulge} ${y + height * 0.6} ${x - bulge} ${y + height * 0.35} ${x} ${y + corner}`,
    `Q${x} ${y} ${x + corner} ${y}Z`,
  ].join('')
}
