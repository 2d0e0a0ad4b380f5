import { expect, test } from 'vitest'
import { readNetwork } from '#client/calls/lobby/readNetwork.ts'

test.each([
  [undefined, 'unknown', ''],
  [{ effectiveType: '3g', downlink: 1.5, rtt: 300 }, 'fair', '3G • 1.5 Mbps • 300 ms'],
  [{ effectiveType: '4g', downlink: 10, rtt: 400 }, 'poor', '4G • 10.0 Mbps • 400 ms'],
  [{ downlink: 5 }, 'good', '5.0 Mbps'],
  [{ downlink: 0.7 }, 'fair', '0.7 Mbps'],
])('a line of %j is %s', (connection, quality, details) => {
  expect(readNetwork(connection)).toEqual({ quality, details })
})
