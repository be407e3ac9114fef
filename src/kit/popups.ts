import { Popup } from 'vant/es/popup'
import { useLayer } from './pageLayers'

interface ShownPopup {
  show?: boolean
  closeOnPopstate: boolean
  $emit: (event: 'update:show', show: boolean) => void
}

// Vant would close only dialogs and sheets on a back press, and all of them at once, also those of the pages below.
Object.assign((Popup as unknown as { props: object }).props, { closeOnPopstate: { type: Boolean, default: true } })
Object.assign(Popup, {
  mixins: [
    {
      created(this: ShownPopup) {
        useLayer(
          () => !!this.show,
          () => this.closeOnPopstate && this.$emit('update:show', false),
        )
      },
    },
  ],
})
