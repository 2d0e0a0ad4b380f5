import disks from 'node:fs/promises'
import { syncBuiltinESMExports } from 'node:module'
import { onTestFinished, vi } from 'vitest'

/** As if all files lay on a disk of so many megabytes until the end of this test. */
export function setDisk({ size, free }: { size: number; free: number }) {
  const disk = { bsize: 2 ** 20, blocks: size, bavail: free } as Awaited<ReturnType<typeof disks.statfs>>
  const look = vi.spyOn(disks, 'statfs').mockResolvedValue(disk)
  syncBuiltinESMExports()
  onTestFinished(() => {
    look.mockRestore()
    syncBuiltinESMExports()
  })
}
