import { useAnswer } from '#client/core/data/useAnswer.ts'
import { listOwnPortals } from '#client/crm/portal/data.ts'
import { PortalList } from '#client/crm/portal/PortalList.tsx'

const read = () => listOwnPortals({})

/** A customer who is in no workspace has come for their page. */
export default function PortalsOutside() {
  const { answer } = useAnswer(read)
  return answer?.length ? <PortalList portals={answer} /> : null
}
