import '#client/ui/kit/Menu.css'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useText } from '#client/crm/commercial/copy.ts'
import { openBundleForm } from '#client/crm/commercial/shared/openBundles.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { joinFacts } from '#common/core/text/joinFacts.ts'

/** What is often offered together. In a quotation a bundle becomes its items. */
export default function Bundles({ onClose }: { onClose: () => void }) {
  const t = useText()
  const { records, isLoading, error, reload } = useRecords('CrmProductBundle', { sort: 'name' })
  return (
    <Dialog open onOpenChange={isOpen => isOpen || onClose()}>
      <DialogContent className="md:w-[520px]">
        <DialogHeader>
          <DialogTitle>{t('Bundles')}</DialogTitle>
          <DialogDescription>
            {t('In a quotation a bundle becomes its items, each with the price that the customer has.')}
          </DialogDescription>
        </DialogHeader>
        <ul className="my-lg">
          {records.map(bundle => (
            <li key={bundle.id}>
              <button type="button" className="rd-menu-item w-full" onClick={() => openBundleForm({ bundle })}>
                <bdi className="truncate">{bundle.name}</bdi>
                <span className="ms-auto flex-none text-muted">
                  {joinFacts([bundle.archived && t('Archived'), t('Bundle of {0}', bundle.components.length)])}
                </span>
              </button>
            </li>
          ))}
          {!records.length &&
            (isLoading || error ? (
              <UnreadRecords error={error} reload={reload} />
            ) : (
              <li className="text-muted">{t('No bundles yet')}</li>
            ))}
        </ul>
        <Button variant="outline" size="sm" className="self-start" onClick={() => openBundleForm()}>
          <RiridaPlus size={14} />
          {t('Create product bundle')}
        </Button>
      </DialogContent>
    </Dialog>
  )
}
