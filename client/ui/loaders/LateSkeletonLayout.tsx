import './SkeletonLayout.css'
import { createLateModule } from '#client/ui/icons/registry/createLateModule.ts'
import type { SkeletonLayoutProps } from '#client/ui/loaders/SkeletonLayout.tsx'

export const useSkeletons = createLateModule(() => import('#client/ui/loaders/SkeletonLayout.tsx'))

/** Placeholders show only after a while, and not on the first page: their shapes come meanwhile. */
export function LateSkeletonLayout(props: SkeletonLayoutProps) {
  const SkeletonLayout = useSkeletons()?.SkeletonLayout
  return SkeletonLayout && <SkeletonLayout {...props} />
}
