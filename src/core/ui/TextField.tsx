import { useId } from 'react'
import { StyleSheet, type TextInputProps, View } from 'react-native'
import { InputBox, type InputBoxProps } from './InputBox'
import { palette, space } from './look'
import { Txt } from './Txt'

interface Props extends InputBoxProps {
  /** Stands above the box and names it. */
  label?: string
  /** What is the matter with the value. */
  error?: string
  labelStyle?: TextInputProps['style']
}

/** A text box with its name above and what is the matter with it below. */
export const TextField = ({ label, error, labelStyle, ...box }: Props) => {
  const errorId = useId()
  const complaint = error ? { 'aria-invalid': true, 'aria-describedby': errorId } : undefined
  return (
    <View style={styles.field}>
      {label ? (
        <Txt kind="label" style={labelStyle}>
          {box.required ? (
            <Txt kind="label" style={{ color: palette.danger }}>
              {'* '}
            </Txt>
          ) : null}
          {label}
        </Txt>
      ) : null}
      <InputBox accessibilityLabel={label} {...complaint} {...box} />
      {error ? (
        <Txt nativeID={errorId} kind="small" role="alert" style={{ color: palette.danger }}>
          {error}
        </Txt>
      ) : null}
    </View>
  )
}

const styles = StyleSheet.create({ field: { alignSelf: 'stretch', gap: space.xs } })
