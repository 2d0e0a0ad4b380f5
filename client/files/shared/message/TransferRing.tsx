import '#client/files/shared/Files.css'
import type { CSSProperties } from 'react'

/** Around a button: how much of a file has arrived, from 0 to 1. It turns as long as nobody knows. */
export function TransferRing({ share }: { share: number }) {
  return (
    <svg
      viewBox="0 0 44 44"
      className="transfer-ring"
      data-endless={!share || undefined}
      style={{ '--share': share ? Math.min(100, share * 100) : 25 } as CSSProperties}
    >
      <circle cx={22} cy={22} r={20} pathLength={100} />
    </svg>
  )
}
