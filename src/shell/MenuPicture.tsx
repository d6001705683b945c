import { type ImageStyle, type StyleProp, StyleSheet, View } from 'react-native'
import { Colors } from '@/core/config'
import { getMenuImageUrl } from '@/core/files'
import type { MenuItem } from '@/core/types'
import { Icon, radius, useFailed } from '@/core/ui'
import { Pic } from '@/platform/Pic'

// Tenants use these names for menus that have no icon of their own.
const plain = /(^|fa-)(icon-thumbs-up3|dollar|mobile-phone)(?![\w-])/

/** The name of the icon by which a menu is known everywhere. */
export const menuIcon = ({ icon }: MenuItem) => (!icon || plain.test(icon) ? 'folder' : icon)

/** A menu's icon, else its picture, on a ground in the company's colour. */
export const MenuPicture = ({ menu, size = 52 }: { menu: MenuItem; size?: number }) => {
  const [failed, noteFailed] = useFailed()
  const { icon, photoname, imageStyle } = menu
  const picture = icon ? '' : getMenuImageUrl(photoname, '')
  const side = { width: size, height: size }
  if (picture && !failed.includes(picture)) {
    return (
      <Pic
        source={{ uri: picture }}
        resizeMode="contain"
        style={[side, imageStyle as StyleProp<ImageStyle>]}
        onError={() => noteFailed(picture)}
        alt=""
      />
    )
  }
  return (
    <View style={[styles.ground, side]}>
      <View style={[StyleSheet.absoluteFill, styles.tint, { backgroundColor: Colors.DEFAULT_COLOR }]} />
      <Icon name={menuIcon(menu)} size={size * 0.46} color={Colors.DEFAULT_COLOR} />
    </View>
  )
}

const styles = StyleSheet.create({
  ground: { alignItems: 'center', justifyContent: 'center', borderRadius: radius.l, overflow: 'hidden' },
  tint: { opacity: 0.1 },
})
