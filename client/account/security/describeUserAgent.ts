// Browsers name each other: the first that fits is the one.
const browsers: [name: string, version: RegExp][] = [
  ['Edge', /Edg(?:A|iOS)?\/(\d+)/],
  ['Opera', /OPR\/(\d+)/],
  ['Firefox', /(?:Firefox|FxiOS)\/(\d+)/],
  ['Chrome', /(?:Chrome|CriOS)\/(\d+)/],
  ['Safari', /Version\/(\d+).*Safari/],
]
const systems: [name: string, mark: RegExp][] = [
  ['iOS', /iPhone|iPad/],
  ['Android', /Android/],
  ['macOS', /Macintosh/],
  ['Windows', /Windows/],
  ['Linux', /Linux/],
]

/** "Chrome 143 · Linux" */
export function describeUserAgent(userAgent: string) {
  const [browser, version] = browsers.find(([, pattern]) => pattern.test(userAgent)) ?? []
  const system = systems.find(([, mark]) => mark.test(userAgent))?.[0]
  const name = [browser && `${browser} ${version!.exec(userAgent)![1]}`, system].filter(Boolean).join(' · ')
  return { name, isMobile: system === 'iOS' || system === 'Android' }
}
