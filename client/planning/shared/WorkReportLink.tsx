/*
 * Shows a button that leads to the work report of one member. It asks which members may be
 * reported on and draws nothing for anybody else.
 */
import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { defineCopy } from '#client/core/text/defineCopy.ts'
import { useWorkReportScopes } from '#client/planning/shared/useWorkReportScopes.ts'
import { RiridaBarChart } from '#client/ui/icons/RiridaBarChart.ts'
import { Button } from '#client/ui/kit/Button.tsx'

const { useText } = defineCopy({
  'Open work report': ['مشاهده گزارش کار', 'Çalışma raporunu aç'],
})

interface WorkReportLinkProps {
  /** The one that is open: reports are about no other. */
  workspaceId: string
  email: string
  size?: 'sm'
  onNavigate?: () => void
}

/** Leads to somebody's work, for whoever may report on it. */
export function WorkReportLink({ workspaceId, email, size, onNavigate }: WorkReportLinkProps) {
  const t = useText()
  const { answer } = useWorkReportScopes()
  // Nothing shows while the answer is still on its way, so the link appears late rather than
  // vanishing again.
  if (!hasPage('Reports') || !answer?.members.some(member => member.email === email)) return
  // readReportAddress understands report_scope and report_id, and takes the email as the id of a
  // member.
  const address = { report_scope: 'member', report_id: email, workspace_id: workspaceId }
  return (
    <Button asChild variant="outline" size={size}>
      <Link to={createPageUrl('Reports', address)} onClick={onNavigate}>
        <RiridaBarChart size={16} />
        {t('Open work report')}
      </Link>
    </Button>
  )
}
