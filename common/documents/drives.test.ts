import { expect, test } from 'vitest'
import { readSharedLink } from '#common/documents/drives.ts'

test.each([
  ['/s/c4xTqGf9', true],
  ['/index.php/s/c4xTqGf9?path=%2FPlans', true],
  ['/s/c4xTqGf9?dir=/s/Plans', true],
  ['/s/c4xTqGf9/download#top', true],
  ['/remote.php/dav/files/ada/s/Plans', false],
  ['/remote.php/dav/files/ada', false],
])('whether %s is a link that somebody shares: %s', (path, isLink) => {
  const address = isLink ? 'https://cloud.example.com/public.php/dav/files/c4xTqGf9' : undefined
  expect(readSharedLink(`https://cloud.example.com${path}`)?.address).toBe(address)
})
