import { DeletedItems } from '#client/trash/DeletedItems.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'

export default function DeletedItemsPage() {
  return (
    <AppPage>
      <DeletedItems />
    </AppPage>
  )
}
