import { useText } from '#client/crm/commercial/copy.ts'
import { openBundleForm } from '#client/crm/commercial/openBundles.ts'
import { DefinitionList } from '#client/crm/configuration/shared/DefinitionList.tsx'
import { RiridaPackage } from '#client/ui/icons/RiridaPackage.ts'
import { Dialog, DialogContent, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'

/** What is often offered together. In a quotation a bundle becomes its items. */
export default function Bundles({ onClose }: { onClose: () => void }) {
  const t = useText()
  return (
    <Dialog open onOpenChange={isOpen => isOpen || onClose()}>
      <DialogContent className="md:w-[560px]" aria-describedby={undefined}>
        <DialogHeader>
          <DialogTitle>{t('Bundles')}</DialogTitle>
        </DialogHeader>
        <DefinitionList
          kind="CrmProductBundle"
          icon={RiridaPackage}
          title={t('Products that are offered together')}
          description={t('In a quotation a bundle becomes its items, each with the price that the customer has.')}
          describe={({ components }) => t('Bundle of {0}', components.length)}
          edit={bundle => openBundleForm({ bundle })}
          words={{ add: t('Create product bundle'), none: t('No bundles yet'), closed: '' }}
          isWhole
        />
      </DialogContent>
    </Dialog>
  )
}
