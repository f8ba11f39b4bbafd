import type { ComponentProps } from "react";
import { C } from "../theme";
import { Icon } from "./Icon";
import { Input } from "./Input";
import { Tappable } from "./Tappable";

type Props = Omit<ComponentProps<typeof Input>, "children"> & { value: string; onChangeText: (text: string) => void };

/** A search field, with a button that clears it. */
export function SearchInput(props: Props) {
  return (
    <Input icon="search" returnKeyType="search" autoCorrect={false} autoCapitalize="none" {...props}>
      {props.value ? (
        <Tappable role="button" aria-label="Clear" hitSlop={13} onPress={() => props.onChangeText("")}>
          <Icon name="close-circle" size={18} color={C.fgSubtle} />
        </Tappable>
      ) : null}
    </Input>
  );
}
