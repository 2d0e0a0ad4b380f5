/** What some browsers say of the line. */
export interface NetworkInformation {
  effectiveType?: string
  /** In Mbps. */
  downlink?: number
  /** In ms. */
  rtt?: number
}

/** How good a call over this line will be, and what that is taken from: "4G • 8.5 Mbps • 50 ms". */
export function readNetwork(connection: NetworkInformation | undefined) {
  if (!connection) return { quality: 'unknown', details: '' } as const
  const { effectiveType = '', downlink = 0, rtt = 0 } = connection
  const type = effectiveType.toLowerCase()
  const isPoor = type === '2g' || type === 'slow-2g' || downlink < 0.7 || rtt > 350
  const isGood = type === '4g' || downlink >= 5 || (rtt > 0 && rtt < 100)
  const details = [type.toUpperCase(), downlink > 0 && `${downlink.toFixed(1)} Mbps`, rtt > 0 && `${rtt} ms`]
  return { quality: isPoor ? 'poor' : isGood ? 'good' : 'fair', details: details.filter(Boolean).join(' • ') } as const
}
