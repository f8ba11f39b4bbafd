export function UpdateRequiredScreen() {
  return null;
}

export const UpdateRequiredRoute = () => <UpdateRequiredScreen />;
